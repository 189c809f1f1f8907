using Vantor.Scout;

namespace Vantor.UI;

/// <summary>Dora's button in town: how long she still searches, and whether a parcel has come.</summary>
public sealed class ScoutHUDButton : Component
{
    public SceneObject button = null!, redNotification = null!;
    public TimerUI timer = null!;

    readonly Listeners listeners = new();

    static RuntimeScoutScriptable Scout => Containers.Get<RuntimeScoutScriptable>();

    public static void Build(SceneObject column)
    {
        var button = column.EdgeButton("person", new(Texts.Collection, "scout_name"), Open);
        button.Object.GetInBranch<Image>(withInactive: true)!.Picture = Icons.Portrait("character_dozavevi");
        var badge = button.Object.Badge("1");
        // while she searches, the time that is left stands in the place of her name
        var timer = button.Object.Add<TimerUI>(one => one.timerText = button.Object.GetInBranch<Text>(withInactive: true));
        // the column keeps no room for it while she isn't known yet
        column.Add<ScoutHUDButton>(one => (one.button, one.redNotification, one.timer) = (button.Object, badge.Object.Parent!, timer));
    }

    static void Open()
    {
        Scout.Select(Scout.currentScoutItems, ScoutFactory.CITY_BUILDING_LOCATION);
        Send(new TriggerOpenPopup(ScoutFactory.SCOUT_POPUP));
    }

    protected override void OnCreated() => listeners.Add<OnTradeStateChange>(change => redNotification.SetActive(change.rewardAvailable)).Add<OnUpdateScout>(_ => Show()).Add<OnLevelUp>(_ => Show());

    protected override void OnDestroyed() => listeners.RemoveAll();

    protected override void OnEnabled() => Show();

    void Show()
    {
        button.SetActive(Scout.CanTrade);
        redNotification.SetActive(Scout.HasReward);
        if (Scout.IsSearching)
            timer.SetTimer(Scout.Data.dropRateBuff.endDateTime, static () => Send(new OnUpdateScout()));
        else
            timer.StopTimer(StringTables.Get(Texts.Collection, "scout_name"));
    }

    /// <summary>The parcel may come while the player looks at his town.</summary>
    protected override void OnStep()
    {
        if (HelperCore.IsFrameToUpdate() && redNotification.ActiveSelf != Scout.HasReward)
            redNotification.SetActive(Scout.HasReward);
    }
}
