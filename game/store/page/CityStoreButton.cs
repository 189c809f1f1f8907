using static Vantor.StoreSettings;

namespace Vantor.UI;

/// <summary>The button on the city's page that opens the store. Labels on it tell the player about new, free or discounted products.</summary>
public sealed class CityStoreButton : Component
{
    const int UnlockLevel = 3;

    static readonly Dictionary<StoreTags, Colour> colours = new()
    {
        [StoreTags.NEW] = Theme.OrangeBelow,
        [StoreTags.FREE] = Theme.GreenBelow,
        [StoreTags.PROMO] = Theme.Red,
        [StoreTags.BONUS] = Theme.Violet,
    };

    public Button button = null!;
    public BoxGraphic tag = null!;
    public Text tagText = null!;
    public TimerUI timer = null!;
    public ShineEffect shine = null!;

    /// <summary>Shows "New" until the player has opened the store for the first time. Other labels are only shown after that.</summary>
    public NotificationUI newBadge = null!;

    /// <summary>Shows how many products the player can get by watching an ad.</summary>
    public NotificationsTriggerComponent freeProductsBadge = null!;

    readonly Listeners listeners = new();

    public static void Build(SceneObject parent)
    {
        var button = parent.EdgeButton("store", new(Texts.Store, "store"), static () => Send(new TriggerBuyMoreStore("", "", "", goDirectlyToStore: true)));
        var buttonObject = button.Object;
        buttonObject.Add<CityStoreButton>(created =>
        {
            created.button = button;
            created.shine = buttonObject.Add<ShineEffect>();
            created.tag = buttonObject.Child("tag").PinAt(new(0, 1), new(62, 24), new(-6, 8)).AddBackground(Theme.Sign);
            created.tagText = created.tag.Object.Text("", Theme.TextOnGlass with { Size = 13, MinSize = 8 });
            created.tagText.Object.FillParent(3);
            var timerPanel = buttonObject.Child("timer").PinAt(new(0.5f, 0), new(76, 20), new(0, -14)).AddBackground(Theme.Pill).Object;
            var timerText = timerPanel.Text("", Theme.TextOnGlass with { Size = 13, MinSize = 9, Wraps = false });
            timerText.Object.FillParent(4);
            // the timer keeps running while the player is in a building and can't see it
            created.timer = timerPanel.Add<TimerUI>(timer => (timer.timerText, timer.stopOnDisable) = (timerText, false));
            created.newBadge = NotificationUI.AddTo(button, "seen_store", StorePages.Store);
            created.freeProductsBadge = NotificationWithNumberTriggerComponent.AddTo<FreeItemsShopNotificationTrigger>(button);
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
        button.Object.SetActive(DataContainers.Get<RuntimePlayerStatusScriptable>().Data.level >= UnlockLevel);
        var (store, now) = (DataContainers.Get<SettingsIAPStoreScriptable>().Data.storeData, GameTimeController.GetServerCurrentTime());
        shine.Enabled = store.buttonVisual.isShining;
        var tagType = store.GetButtonTag(now, StoreController.HasNewProduct);
        var hasEnd = store.buttonVisual.IsValidTag(now);
        var showsTag = tagType != StoreTags.NONE && newBadge.hasOpenNotification && (hasEnd || !freeProductsBadge.isActive);
        tag.Object.SetActive(showsTag);
        if (showsTag)
        {
            tag.Style = Theme.Sign with { Fill = colours[tagType] };
            tagText.Content = StringTables.Get(Texts.Store, tagType.ToString().ToLowerInvariant());
        }
        timer.Object.SetActive(hasEnd);
        if (hasEnd)
            timer.SetTimer(store.buttonVisual.endTagDate, () => timer.Object.SetActive(false));
    }
}
