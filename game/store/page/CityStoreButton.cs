using static Vantor.StoreSettings;

namespace Vantor.UI;

/// <summary>Button on the city's page that opens the store. Labels on it point to new, free or discounted products.</summary>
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

    /// <summary>Says "New" until the player has opened the store for the first time. Only then are other labels shown.</summary>
    public NotificationUI newBadge = null!;

    /// <summary>Shows how many products the player can get for an ad. While it is visible, only a label with an end date is shown beside it.</summary>
    public NotificationsTriggerComponent freeProductsBadge = null!;

    readonly Listeners listeners = new();

    public static void Build(SceneObject column)
    {
        var button = column.EdgeButton("store", new(Texts.Store, "store"), static () => Send(new TriggerBuyMoreStore("", "", "", goDirectlyToStore: true)));
        var holder = button.Object;
        holder.Add<CityStoreButton>(one =>
        {
            one.button = button;
            one.shine = holder.Add<ShineEffect>();
            one.tag = holder.Child("tag").PinAt(new(0, 1), new(62, 24), new(-6, 8)).AddBackground(Theme.Sign);
            one.tagText = one.tag.Object.Text("", Theme.TextOnGlass with { Size = 13, MinSize = 8 });
            one.tagText.Object.FillParent(3);
            var clock = holder.Child("timer").PinAt(new(0.5f, 0), new(76, 20), new(0, -14)).AddBackground(Theme.Pill).Object;
            var left = clock.Text("", Theme.TextOnGlass with { Size = 13, MinSize = 9, Wraps = false });
            left.Object.FillParent(4);
            // keeps running while the player is in a building
            one.timer = clock.Add<TimerUI>(timer => (timer.timerText, timer.stopOnDisable) = (left, false));
            one.newBadge = NotificationUI.AddTo(button, "seen_store", StorePages.Store);
            one.freeProductsBadge = NotificationWithNumberTriggerComponent.AddTo<FreeItemsShopNotificationTrigger>(button);
            one.freeProductsBadge.OnChangeState += _ => one.UpdateVisual();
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
        var news = store.GetButtonTag(now, StoreController.HasNewProduct);
        var hasEnd = store.buttonVisual.IsValidTag(now);
        var hasNews = news != StoreTags.NONE && newBadge.hasOpenNotification && (hasEnd || !freeProductsBadge.isActive);
        tag.Object.SetActive(hasNews);
        if (hasNews)
        {
            tag.Style = Theme.Sign with { Fill = colours[news] };
            tagText.Content = StringTables.Get(Texts.Store, news.ToString().ToLowerInvariant());
        }
        timer.Object.SetActive(hasEnd);
        if (hasEnd)
            timer.SetTimer(store.buttonVisual.endTagDate, () => timer.Object.SetActive(false));
    }
}
