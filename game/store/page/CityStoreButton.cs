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

    bool HasOpenedStore => newBadge.hasOpenNotification;

    public static void AddStoreButton(SceneObject parent)
    {
        var button = parent.AddScreenEdgeButton("store", new(TextTables.Store, "store"),
            static () => Send(new TriggerBuyMoreStore(sourcePage: "", sourcePopupPage: "", storeSession: "", goDirectlyToStore: true)));
        button.Object.Add<CityStoreButton>(created =>
        {
            created.button = button;
            created.shineEffect = button.Object.Add<ShineEffect>();
            created.BuildTag(button.Object);
            created.BuildTagExpiryTimer(button.Object);
            created.newBadge = NotificationUI.AddToButton(button, key: "seen_store", page: StorePageNames.Store);
            created.freeProductsBadge = NotificationWithNumberTriggerComponent.AddToButton<FreeItemsShopNotificationTrigger>(button);

            // most tags are hidden while this badge is visible
            created.freeProductsBadge.OnChangeState += _ => created.UpdateVisual();
        });
    }

    void BuildTag(SceneObject buttonObject)
    {
        var tag = buttonObject.AddChild("tag").PinAt(Anchor.TopLeft, size: new(62, 24), offset: new(-6, 8));
        tagBackground = tag.AddBackground(Theme.RoundSign);
        tagText = tag.AddEmptyText(Theme.TextOnGlass with { FontSize = 13, MinFontSize = 8 });
        tagText.FillParent(3);
    }

    void BuildTagExpiryTimer(SceneObject buttonObject)
    {
        var timerPanel = buttonObject.AddChild("timer").PinAt(Anchor.Bottom, size: new(76, 20), offset: new(0, -14));
        timerPanel.AddBackground(Theme.Pill);
        var timerText = timerPanel.AddEmptyText(Theme.TextOnGlass with { FontSize = 13, MinFontSize = 9, Wraps = false });
        timerText.FillParent(4);

        tagExpiryTimer = timerPanel.Add<TimerUI>(timer =>
        {
            timer.timerText = timerText;

            // keeps the countdown running while the player is in a building, where the button is hidden
            timer.stopOnDisable = false;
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

    /// <summary>Shows the button with a tag, such as "new" or "bonus". The tag of a promotion also has a timer until the promotion's end.</summary>
    void UpdateVisual()
    {
        var store = GameData.StoreSettings.storeData;
        var visuals = store.buttonVisual;
        var now = GameTimeController.GetServerCurrentTime();
        var hasPromotion = visuals.IsValidTag(now);

        button.Object.SetActive(GameData.PlayerStatus.level >= RequiredLevel);
        shineEffect.Enabled = visuals.isShining;
        ShowTag(store.GetButtonTag(now, StoreController.HasNewProduct), isPromotion: hasPromotion);

        var timerObject = tagExpiryTimer.Object;
        timerObject.SetActive(hasPromotion);
        if (hasPromotion)
            tagExpiryTimer.SetTimer(visuals.endTagDate, callback: () => timerObject.SetActive(false));
    }

    /// <summary>Shows a tag on the button, unless one of the badges is more important.</summary>
    void ShowTag(StoreTags tag, bool isPromotion)
    {
        var isHiddenByNewBadge = !HasOpenedStore;

        // the number of free products is more important than all tags except that of a promotion
        var isHiddenByFreeProducts = freeProductsBadge.isActive && !isPromotion;
        var isVisible = tag != StoreTags.NONE && !isHiddenByNewBadge && !isHiddenByFreeProducts;

        tagBackground.Object.SetActive(isVisible);
        if (isVisible)
        {
            tagBackground.Style = Theme.RoundSign with { FillColour = tagColours[tag] };
            tagText.Content = StringTables.Get(TextTables.Store, tag.ToString().ToLowerInvariant());
        }
    }
}
