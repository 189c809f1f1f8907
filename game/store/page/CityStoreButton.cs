using static Vantor.StoreSettings;

namespace Vantor.UI;

/// <summary>The button on the city's page that opens the store. Labels on it tell the player about new, free or discounted products.</summary>
public sealed class CityStoreButton : Component
{
    const int RequiredLevel = 3;

    static readonly Dictionary<StoreTags, Colour> tagColours = new()
    {
        [StoreTags.NEW] = Theme.OrangeBottom,
        [StoreTags.FREE] = Theme.GreenBottom,
        [StoreTags.PROMO] = Theme.Red,
        [StoreTags.BONUS] = Theme.Violet,
    };

    public Button button = null!;
    public BoxGraphic tagBackground = null!;
    public Text tagText = null!;
    public TimerUI tagExpiryTimer = null!;
    public ShineEffect shineEffect = null!;

    /// <summary>Shows "New" until the player has opened the store for the first time. Other labels are only shown after that.</summary>
    public NotificationUI newBadge = null!;

    /// <summary>Shows how many products the player can get by watching an ad.</summary>
    public NotificationsTriggerComponent freeProductsBadge = null!;

    readonly Listeners listeners = new();

    public static void AddStoreButton(SceneObject parent)
    {
        var button = parent.AddScreenEdgeButton("store", new(TextTables.Store, "store"),
            static () => Send(new TriggerBuyMoreStore("", "", "", goDirectlyToStore: true)));
        var buttonObject = button.Object;
        buttonObject.Add<CityStoreButton>(created =>
        {
            created.button = button;
            created.shineEffect = buttonObject.Add<ShineEffect>();
            created.tagBackground = buttonObject.AddChild("tag").PinAt(Anchor.TopLeft, size: new(62, 24), offset: new(-6, 8)).AddBackground(Theme.RoundSign);
            created.tagText = created.tagBackground.Object.AddEmptyText(Theme.TextOnGlass with { FontSize = 13, MinFontSize = 8 });
            created.tagText.FillParent(3);
            var timerPanel = buttonObject.AddChild("timer").PinAt(Anchor.Bottom, size: new(76, 20), offset: new(0, -14)).AddBackground(Theme.Pill).Object;
            var timerText = timerPanel.AddEmptyText(Theme.TextOnGlass with { FontSize = 13, MinFontSize = 9, Wraps = false });
            timerText.FillParent(4);

            // keeps the countdown on the button running while the player is in a building, where the button is hidden
            created.tagExpiryTimer = timerPanel.Add<TimerUI>(timer => (timer.timerText, timer.stopOnDisable) = (timerText, false));
            created.newBadge = NotificationUI.AddToButton(button, "seen_store", StorePageNames.Store);
            created.freeProductsBadge = NotificationWithNumberTriggerComponent.AddToButton<FreeItemsShopNotificationTrigger>(button);
            created.freeProductsBadge.OnChangeState += _ => created.UpdateVisual();
        });
    }

    protected override void OnCreated()
    {
        StoreController.OnNewsChanged += UpdateVisual;
        listeners.Add<OnStatusUpdated>(_ => UpdateVisual());
    }

    protected override void OnDestroyed()
    {
        StoreController.OnNewsChanged -= UpdateVisual;
        listeners.RemoveAll();
    }

    protected override void OnStarted() => UpdateVisual();

    void UpdateVisual()
    {
        button.Object.SetActive(GameData.PlayerStatus.level >= RequiredLevel);
        var store = GameData.StoreSettings.storeData;
        var now = GameTimeController.GetServerCurrentTime();
        shineEffect.Enabled = store.buttonVisual.isShining;
        var tagType = store.GetButtonTag(now, StoreController.HasNewProduct);
        var hasEnd = store.buttonVisual.IsValidTag(now);
        var showsTag = tagType != StoreTags.NONE && newBadge.hasOpenNotification && (hasEnd || !freeProductsBadge.isActive);
        tagBackground.Object.SetActive(showsTag);
        if (showsTag)
        {
            tagBackground.Style = Theme.RoundSign with { FillColour = tagColours[tagType] };
            tagText.Content = StringTables.Get(TextTables.Store, tagType.ToString().ToLowerInvariant());
        }

        tagExpiryTimer.Object.SetActive(hasEnd);
        if (hasEnd)
            tagExpiryTimer.SetTimer(store.buttonVisual.endTagDate, () => tagExpiryTimer.Object.SetActive(false));
    }
}
