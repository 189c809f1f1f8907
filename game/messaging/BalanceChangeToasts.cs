namespace Vantor.UI;

/// <summary>Shows a balance for a moment after it has increased, if the top bar doesn't show it.</summary>
public sealed class BalanceChangeToasts : Component
{
    const float ToastWidth = 130, ToastHeight = 38, VisibleSeconds = 2.5f;

    /// <summary>The balance appears together with the icons of the reward, which then fly there.</summary>
    const float AppearanceDelaySeconds = 0.1f;

    /// <summary>In the store, the distance of the first balance from the right edge of the screen. The balances of the store's own top bar are there.</summary>
    const float StoreRightMargin = 500;

    /// <summary>In the store, the distance of the balances from the upper edge of the screen.</summary>
    const float StoreTopMargin = 19;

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

    /// <summary>True while a balance is visible, or about to appear, that the top bar doesn't show.</summary>
    public bool HasBalanceOutsideTopBar { get; private set; }

    public static BalanceChangeToasts Build(SceneObject layer)
    {
        var root = layer.AddChild("balances").FillParent();
        return root.Add<BalanceChangeToasts>(balanceToasts =>
        {
            // the pages that already show the player's money, gems and energy. When rewards arrive while no page is open, the top bar appears alone
            string[] pagesWithTopBar = [.. ScenePages.GetPagesWithTopBar(layer.World), StorePageNames.Store, CityPages.EmptyPage];

            // these balances appear at once, because the numbers of the top bar would be visible behind them during a slow fade
            foreach (var currency in topBarCurrencies)
                balanceToasts.AddToast(currency, hideOn: pagesWithTopBar, fadeSeconds: 0.01f);

            foreach (var currency in otherCurrencies)
                balanceToasts.AddToast(currency, hideOn: [], fadeSeconds: 0.25f);
        });
    }

    /// <summary>Adds a currency's balance, which is hidden until it increases.</summary>
    /// <param name="hideOn">The pages and popups on which this balance isn't shown.</param>
    void AddToast(CurrencyType currency, string[] hideOn, float fadeSeconds)
    {
        var pill = AddPill(currency);
        var fade = pill.Add<CanvasGroupTransition>(transition => transition.movementTime = fadeSeconds);
        fade.SetTransitionOff();
        var toast = Object.Add<UIShowToastReward>(created =>
        {
            created.transition = fade;
            created.delay = AppearanceDelaySeconds;
            created.duration = VisibleSeconds;
            created.rewardSubType = [currency];
            created.hideOn = [.. hideOn];
        });
        toasts[currency] = (toast, pill);
    }

    /// <summary>Adds the field with a currency's icon and the player's balance.</summary>
    SceneObject AddPill(CurrencyType currency)
    {
        var currencyName = currency.ToString();
        var (pill, text) = Object.AddAmountPill(icon: currencyName.ToLowerInvariant(), ToastWidth, name: currencyName);
        pill.PinAt(Anchor.Top, size: new(ToastWidth, ToastHeight), offset: defaultPosition);
        pill.Add<ToastBalanceEntry>(entry =>
        {
            entry.thisType = currency;
            entry.iconPosition = GetIcon(pill);
            entry.updatableValue = text.Object.Add<UpdatableValue>(value => value.valueText = text);
        });

        // the background is opaque, because it may cover a number in the top bar
        pill.Get<BoxGraphic>()!.Style = Theme.Pill with { FillColour = Theme.DarkGlass.WithAlpha(1) };
        return pill;
    }

    static SceneObject GetIcon(SceneObject pill) => pill.Find("picture")!;

    /// <summary>Returns the icon of the toast that shows the currency's balance, or null if no such toast is visible or about to appear.</summary>
    public SceneObject? FindVisibleIcon(CurrencyType currency)
    {
        var isVisible = toasts.TryGetValue(currency, out var entry) && entry.Toast.IsShowing;
        return isVisible ? GetIcon(entry.Pill) : null;
    }

    /// <summary>Positions the visible balances: those in the top bar where the bar shows them, and the others in a row or column of their own.</summary>
    protected override void OnStep()
    {
        var countOutsideTopBar = 0;
        foreach (var (currency, (toast, pill)) in toasts)
        {
            if (!toast.IsShowing)
                continue;

            var topBarIcon = TopBarElements.GetValueOrDefault(currency)?.gameObject.NullIfDestroyed();
            if (topBarIcon is { IsActiveInHierarchy: true })
                CoverIcon(topBarIcon, pill);
            else
            {
                pill.Rect!.AnchoredPosition = GetPositionOutsideTopBar(countOutsideTopBar);
                countOutsideTopBar++;
            }
        }

        HasBalanceOutsideTopBar = countOutsideTopBar > 0;
    }

    /// <summary>Moves a balance, so that its icon covers the same icon in the top bar.</summary>
    static void CoverIcon(SceneObject topBarIcon, SceneObject pill)
    {
        var distanceBetweenIcons = topBarIcon.Position - GetIcon(pill).Position;
        pill.Position += distanceBetweenIcons;
    }

    /// <summary>Returns the position of a balance that the top bar doesn't show. It is relative to the middle of the screen's upper edge.</summary>
    /// <param name="index">The number of visible balances before this one.</param>
    Vector2 GetPositionOutsideTopBar(int index)
    {
        const float ColumnWidth = ToastWidth + Theme.SpacingXS, RowHeight = ToastHeight + Theme.SpacingXS;

        var pages = GameData.Pages;
        if (pages.IsTopPopup(StorePageNames.Store))
            return GetPositionInStore(index * ColumnWidth);

        // in other popups, each balance is at the left of the one before it
        if (pages.HasPopupOpen)
            return defaultPosition - index * new Vector2(ColumnWidth, 0);

        // on pages, each balance is below the one before it
        var isInAuction = pages.currentPage is AuctionPageNames.Inspect or AuctionPageNames.Auction;
        var firstPosition = isInAuction ? auctionPosition : defaultPosition;
        return firstPosition - index * new Vector2(0, RowHeight);
    }

    /// <summary>In the store, the balances are in its top bar, so that they don't cover any goods. Each is at the left of the one before it.</summary>
    Vector2 GetPositionInStore(float distanceFromFirst)
    {
        var distanceFromRightEdge = StoreRightMargin + distanceFromFirst + ToastWidth / 2;
        return new(Rect.Width / 2 - distanceFromRightEdge, -StoreTopMargin);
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

        protected override long GetAmountTypeReward()
        {
            if (Currencies.Materials.Contains(thisType))
                return Wallet.GetAmountMaterial(thisType);
            if (thisType == CurrencyType.BUS_TICKET)
                return Wallet.busTicket;
            return base.GetAmountTypeReward();
        }
    }
}
