using Vantor.Scout;

namespace Vantor.UI;

/// <summary>The button with which other pages offer a search by the scout. It is hidden if there is nothing to search for.</summary>
public sealed class ScoutButtonController : Component
{
    const float PortraitSize = 50;

    public static readonly Vector2 ButtonSize = new(168, 62);

    public Text label = null!;
    public TimerUI timer = null!;
    public SceneObject content = null!;

    readonly Listeners listeners = new();

    public ScoutItemsBase? scoutItemsBase { get; private set; }

    public string location { get; private set; } = "";

    static RuntimeScoutScriptable Scout => GameData.Get<RuntimeScoutScriptable>();

    public static ScoutButtonController Build(SceneObject parent)
    {
        var root = parent.AddChild("search").SetFixedSize(ButtonSize.X, ButtonSize.Y);
        return root.Add<ScoutButtonController>(controller =>
        {
            var boxStyle = Theme.GetButtonStyle(ButtonStyle.Navigation).Box;
            var button = root.AddBoxButton(boxStyle, controller.OpenCollectorPopup, "search for it", controller.BuildContent);
            controller.content = button.AddClickSound().Object.FillParent();
        });
    }

    /// <summary>Builds the scout's portrait, and beside it the text of the button. During a search, its remaining time takes the place of the text.</summary>
    void BuildContent(SceneObject face)
    {
        var portrait = face.AddPicture(Icons.GetModelPicture("scout_dora"), PortraitSize);
        portrait.PinAt(Anchor.Left, size: new(PortraitSize), offset: new(8, 2));

        var widthBesidePortrait = ButtonSize.X - PortraitSize;
        label = face.AddText(new LocalizedText(TextTables.Collection, "scout_search"), Theme.CreateTextOnColour(18, Theme.BlueEdge) with { Wraps = false });
        label.PinAt(Anchor.Right, size: new(widthBesidePortrait - 22, 40), offset: new(-8, 2));

        var timerWidth = widthBesidePortrait - 18;
        timer = face.AddTimer(timerWidth, isOnDarkBackground: true);
        timer.PinAt(Anchor.Right, size: new(timerWidth, 34), offset: new(-6, 2));
    }

    protected override void OnEnabled()
    {
        // updates the button after the player has got an item, because there may be nothing left to search for
        listeners.Add<OnUpdateScout>(_ => UpdateState()).Add<OnPlayerDataChanged>(_ => UpdateState());
        UpdateState();
    }

    protected override void OnDisabled() => listeners.RemoveAll();

    public void Fill(ScoutType type, string subType, string location) => Fill(ScoutFactory.CreateScout(type, subType), location);

    public void Fill(ScoutItemsBase scout, string location)
    {
        scoutItemsBase = scout;
        this.location = location;
        UpdateState();
    }

    /// <summary>Shows the button with its text or, while this search is running, with the remaining time. Hides it if there is nothing to search for.</summary>
    public void UpdateState()
    {
        var canOfferSearch = scoutItemsBase is not null && Scout.IsUnlocked;
        var status = canOfferSearch ? scoutItemsBase!.GetStatus() : ScoutItemsBase.Status.NONE;
        var hasSearch = status != ScoutItemsBase.Status.NONE;
        content.SetActive(hasSearch);

        var isRunning = status == ScoutItemsBase.Status.IN_PROGRESS;
        label.Object.SetActive(!isRunning);
        timer.Object.SetActive(isRunning);
        if (isRunning)
            Scout.StartSearchTimer(timer);
    }

    /// <summary>Opens the popup that offers a search by the scout, unless the popup has already opened automatically a short time ago.</summary>
    public void SchedulerCollectorPopup()
    {
        if (scoutItemsBase is null || !scoutItemsBase.CanOpenPopupByItself())
            return;

        scoutItemsBase.StartPauseUntilNextPopup();
        OpenCollectorPopup();
    }

    public void OpenCollectorPopup()
    {
        Scout.SelectSearch(scoutItemsBase, location);
        Send(new TriggerOpenPopup(ScoutFactory.SCOUT_POPUP));
    }
}
