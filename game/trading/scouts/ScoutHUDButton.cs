using Vantor.Scout;

namespace Vantor.UI;

/// <summary>The scout's button in the city. It shows the remaining time of a search, and a badge if the new item of an exchange has arrived.</summary>
public sealed class ScoutHUDButton : Component
{
    public SceneObject button = null!, redNotification = null!;
    public TimerUI timer = null!;

    readonly Listeners listeners = new();

    static RuntimeScoutScriptable Scout => GameData.Get<RuntimeScoutScriptable>();

    public static void Build(SceneObject column)
    {
        var button = column.AddScreenEdgeButton("person", new(TextTables.Collection, "scout_name"), OpenScoutPopup).Object;
        button.GetInBranch<Image>(withInactive: true)!.Picture = Icons.GetModelPicture("character_dozavevi");

        // the number is always 1, because there is only one exchange at a time
        var badgeNumber = button.AddNumberBadge("1");
        var redBadge = badgeNumber.Object.Parent!;

        // during a search, the remaining time takes the place of the scout's name
        var timer = button.AddTimerInPlaceOfName();

        // adds the component to the column, because the button itself is inactive until the scout is unlocked
        column.Add<ScoutHUDButton>(component =>
        {
            component.button = button;
            component.redNotification = redBadge;
            component.timer = timer;
        });
    }

    static void OpenScoutPopup()
    {
        Scout.SelectSearch(Scout.currentScoutItems, ScoutFactory.CITY_BUILDING_LOCATION);
        Send(new TriggerOpenPopup(ScoutFactory.SCOUT_POPUP));
    }

    protected override void OnCreated() => listeners
        .Add<OnTradeStateChange>(change => redNotification.SetActive(change.rewardAvailable))
        .Add<OnUpdateScout>(_ => UpdateButton())
        .Add<OnLevelUp>(_ => UpdateButton());

    protected override void OnDestroyed() => listeners.RemoveAll();

    protected override void OnEnabled() => UpdateButton();

    void UpdateButton()
    {
        button.SetActive(Scout.IsUnlocked);
        redNotification.SetActive(Scout.HasReward);
        if (Scout.IsSearching)
            Scout.StartSearchTimer(timer);
        else
            timer.StopTimer(StringTables.Get(TextTables.Collection, "scout_name"));
    }

    /// <summary>Shows the badge when the new item of an exchange arrives while the player is in the city.</summary>
    protected override void OnStep()
    {
        if (HelperCore.IsFrameToUpdate() && redNotification.IsActiveSelf != Scout.HasReward)
            redNotification.SetActive(Scout.HasReward);
    }
}
