namespace Vantor.UI;

/// <summary>Balances that come in at the upper edge where the top bar is hidden, or has no place for them.</summary>
public sealed class BalanceToasts : Component
{
    const float Width = 130, Height = 38, Stay = 1.9f;

    /// <summary>Above the middle of the store, where the goods stand on a counter and no words.</summary>
    const float OnCounter = 34;

    /// <summary>Between what the top bar shows, where no window has its title.</summary>
    static readonly Vector2 gap = new(-52, -25);

    /// <summary>Beside the auctioneer, whose seconds must stay in view.</summary>
    static readonly Vector2 besideAuctioneer = new(360, -25);

    static readonly CurrencyType[] inTopBar = [CurrencyType.SC, CurrencyType.HC, CurrencyType.ENERGY];

    static readonly CurrencyType[] elsewhere =
    [
        CurrencyType.TOOL, CurrencyType.GLASS, CurrencyType.GEAR, CurrencyType.BRICK, CurrencyType.SLAB, CurrencyType.CEMENT,
        CurrencyType.BUS_TICKET, CurrencyType.SOCIAL_COIN, CurrencyType.POWER_UP_KICK, CurrencyType.POWER_UP_CALCULATOR, CurrencyType.POWER_UP_WALLET,
    ];

    static IReadOnlyDictionary<CurrencyType, TopHudElement> Bar => Containers.Get<RuntimeTopHudScriptable>().Data.topHudElementsDictionary;

    readonly Dictionary<CurrencyType, (UIShowToastReward Toast, SceneObject Pill)> toasts = [];

    public static BalanceToasts Build(SceneObject layer)
    {
        var home = layer.Child("balances").Filling();
        // where the bar is in view, what stands there needs no second place
        string[] withTopBar = [.. ScenePages.WithTopBar(layer.World), StorePages.Store];
        return home.Add<BalanceToasts>(all =>
        {
            foreach (var currency in inTopBar)
                all.AddToast(home, currency, withTopBar);
            foreach (var currency in elsewhere)
                all.AddToast(home, currency, []);
        });
    }

    void AddToast(SceneObject home, CurrencyType currency, string[] hideOn)
    {
        var text = home.Pill(currency.ToString().ToLowerInvariant(), "", Width, name: currency.ToString());
        var pill = text.Object.Parent!.Pinned(new(0.5f, 1), new(Width, Height), gap);
        pill.Add<BroughtBalance>(entry =>
        {
            entry.thisType = currency;
            entry.iconPosition = pill.Find("picture")!;
            entry.updatableValue = text.Object.Add<UpdatableValue>(value => value.valueText = text);
        });
        var fade = pill.Add<CanvasGroupTransition>(static one => one.movementTime = 0.25f);
        // it may come to lie over a number of the bar, which must not shine through
        pill.Get<Shape>()!.Style = Theme.Pill with { Fill = Theme.Glass.WithAlpha(1) };
        if (inTopBar.Contains(currency))
            fade.movementTime = 0.01f;
        fade.SetState(false);
        toasts[currency] = (home.Add<UIShowToastReward>(toast =>
        {
            toast.transition = fade;
            toast.duration = Stay;
            toast.rewardSubType = [currency];
            toast.hideOn = [.. hideOn];
            toast.runtimePagesScriptableReference = new();
        }), pill);
    }

    /// <summary>The icon of a balance that is in view, or soon will be.</summary>
    public SceneObject? FindShown(CurrencyType currency) =>
        toasts.TryGetValue(currency, out var one) && one.Toast.IsShowing ? one.Pill.Find("picture") : null;

    /// <summary>Those in view lie over their own place in the bar behind a window, side by side on the store's counter and above the title of a window, or hang below each other.</summary>
    protected override void OnStep()
    {
        var (place, pages) = (0, Containers.Get<RuntimePagesScriptable>().Data);
        foreach (var (currency, (toast, pill)) in toasts)
            if (!toast.IsShowing)
                continue;
            else if (Bar.GetValueOrDefault(currency)?.gameObject.OrNone() is { ActiveInHierarchy: true } icon)
                pill.Position += icon.Position - pill.Find("picture")!.Position;
            else if (pages.GetCurrentPopup() == StorePages.Store)
                pill.Rect!.AnchoredPosition = new((place++ - (CountShown() - 1) / 2f) * (Width + Theme.Gap), OnCounter - Rect.Height / 2);
            else if (pages is { HasPopupOpen: false, currentPage: AuctionPages.Inspect or AuctionPages.Auction })
                pill.Rect!.AnchoredPosition = besideAuctioneer - place++ * new Vector2(0, Height + Theme.Gap);
            else
                pill.Rect!.AnchoredPosition = gap - place++ * (pages.HasPopupOpen ? new Vector2(Width + Theme.Gap, 0) : new(0, Height + Theme.Gap));
    }

    int CountShown()
    {
        var count = 0;
        foreach (var (toast, _) in toasts.Values)
            count += toast.IsShowing ? 1 : 0;
        return count;
    }

    /// <summary>Counts like the balances of the top bar, without taking their place as the one to which gains fly.</summary>
    sealed class BroughtBalance : UIBaseTopHudEntry
    {
        /// <summary>It is built before the player is known.</summary>
        protected override void OnCreated()
        {
            base.OnCreated();
            listeners.Add<OnEndLoadGameSystems>(_ => DoInitialization());
        }

        protected override void OnEnabled() { }

        protected override void OnDisabled() { }

        protected override long GetAmountTypeReward() => thisType is >= CurrencyType.TOOL and <= CurrencyType.CEMENT
            ? Wallet.GetAmountMaterial(thisType)
            : thisType == CurrencyType.BUS_TICKET ? Wallet.busTicket : base.GetAmountTypeReward();
    }
}
