namespace Vantor.UI;

/// <summary>Shows a balance for a moment after it has increased, if the top bar doesn't show it.</summary>
public sealed class BalanceChangeToasts : Component
{
    const float ToastWidth = 130, ToastHeight = 38, VisibleSeconds = 1.9f;

    /// <summary>The vertical position at which currency balances are shown in the store, where they don't cover any text.</summary>
    const float StoreOffset = 34;

    /// <summary>
    /// The position at which a currency balance is shown on most pages: in a gap of the top bar, so that the balance doesn't cover the title of a popup.
    /// </summary>
    static readonly Vector2 defaultPosition = new(-52, -25);

    /// <summary>The position of a balance during an auction: beside the auctioneer, where the balance doesn't cover the countdown.</summary>
    static readonly Vector2 auctionPosition = new(360, -25);

    static readonly CurrencyType[] topBarCurrencies = [CurrencyType.SC, CurrencyType.HC, CurrencyType.ENERGY];

    static readonly CurrencyType[] otherCurrencies =
    [
        .. Currencies.Materials,
        CurrencyType.BUS_TICKET, CurrencyType.SOCIAL_COIN, CurrencyType.POWER_UP_KICK, CurrencyType.POWER_UP_CALCULATOR, CurrencyType.POWER_UP_WALLET,
    ];

    static IReadOnlyDictionary<CurrencyType, TopHudElement> TopBarElements => GameData.Get<RuntimeTopHudScriptable>().Data.topHudElementsDictionary;

    readonly Dictionary<CurrencyType, (UIShowToastReward Toast, SceneObject Pill)> toasts = [];

    public static BalanceChangeToasts Build(SceneObject layer)
    {
        var root = layer.AddChild("balances").FillParent();
        // the pages that already show the player's money, gems and energy
        string[] withTopBar = [.. ScenePages.GetPagesWithTopBar(layer.World), StorePageNames.Store];
        return root.Add<BalanceChangeToasts>(balanceToasts =>
        {
            foreach (var currency in topBarCurrencies)
                balanceToasts.AddToast(root, currency, withTopBar);
            foreach (var currency in otherCurrencies)
                balanceToasts.AddToast(root, currency, []);
        });
    }

    void AddToast(SceneObject parent, CurrencyType currency, string[] hideOn)
    {
        var (pill, text) = parent.AddAmountPill(currency.ToString().ToLowerInvariant(), ToastWidth, name: currency.ToString());
        pill.PinAt(Anchor.Top, size: new(ToastWidth, ToastHeight), offset: defaultPosition);
        pill.Add<ToastBalanceEntry>(entry =>
        {
            entry.thisType = currency;
            entry.iconPosition = pill.Find("picture")!;
            entry.updatableValue = text.Object.Add<UpdatableValue>(value => value.valueText = text);
        });
        var fade = pill.Add<CanvasGroupTransition>(static fadeTransition => fadeTransition.movementTime = 0.25f);

        // the background is opaque, because it may cover a number in the top bar
        pill.Get<BoxGraphic>()!.Style = Theme.Pill with { FillColour = Theme.DarkGlass.WithAlpha(1) };
        if (topBarCurrencies.Contains(currency))
            fade.movementTime = 0.01f;
        fade.SetState(false);
        toasts[currency] = (parent.Add<UIShowToastReward>(toast =>
        {
            toast.transition = fade;
            toast.duration = VisibleSeconds;
            toast.rewardSubType = [currency];
            toast.hideOn = [.. hideOn];
            toast.runtimePagesScriptableReference = new();
        }), pill);
    }

    /// <summary>Returns the icon of the toast that shows the currency's balance, or null if no such toast is visible or about to appear.</summary>
    public SceneObject? FindVisibleIcon(CurrencyType currency) =>
        toasts.TryGetValue(currency, out var entry) && entry.Toast.IsShowing ? entry.Pill.Find("picture") : null;

    /// <summary>Positions the visible balances, depending on the open page: in the top bar, side by side, or below each other.</summary>
    protected override void OnStep()
    {
        var index = 0;
        var pages = GameData.Pages;
        foreach (var (currency, (toast, pill)) in toasts)
            if (!toast.IsShowing)
                continue;
            else if (TopBarElements.GetValueOrDefault(currency)?.gameObject.NullIfDestroyed() is { IsActiveInHierarchy: true } icon)
                pill.Position += icon.Position - pill.Find("picture")!.Position;
            else if (pages.IsTopPopup(StorePageNames.Store))
                pill.Rect!.AnchoredPosition = new((index++ - (CountVisibleToasts() - 1) / 2f) * (ToastWidth + Theme.SpacingXS), StoreOffset - Rect.Height / 2);
            else if (pages is { HasPopupOpen: false, currentPage: AuctionPageNames.Inspect or AuctionPageNames.Auction })
                pill.Rect!.AnchoredPosition = auctionPosition - index++ * new Vector2(0, ToastHeight + Theme.SpacingXS);
            else
                pill.Rect!.AnchoredPosition = defaultPosition
                    - index++ * (pages.HasPopupOpen ? new Vector2(ToastWidth + Theme.SpacingXS, 0) : new(0, ToastHeight + Theme.SpacingXS));
    }

    int CountVisibleToasts()
    {
        var count = 0;
        foreach (var (toast, _) in toasts.Values)
            count += toast.IsShowing ? 1 : 0;
        return count;
    }

    /// <summary>A balance that counts up like those of the top bar. Rewards fly to it only while it is visible.</summary>
    sealed class ToastBalanceEntry : UIBaseTopHudEntry
    {
        /// <summary>Initialises the balance after the player's data has been loaded, because this object is created earlier.</summary>
        protected override void OnCreated()
        {
            base.OnCreated();
            listeners.Add<OnEndLoadGameSystems>(_ => DoInitialization());
        }

        protected override void OnEnabled() { }

        protected override void OnDisabled() { }

        protected override long GetAmountTypeReward() => Currencies.Materials.Contains(thisType)
            ? Wallet.GetAmountMaterial(thisType)
            : thisType == CurrencyType.BUS_TICKET ? Wallet.busTicket : base.GetAmountTypeReward();
    }
}
