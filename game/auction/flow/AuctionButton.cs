namespace Vantor.UI;

/// <summary>The short way from the city into an auction: the dearest one that the player can afford.</summary>
public sealed class AuctionButton : Component
{
    const float Width = 232, Height = 84, PictureSize = 46;

    /// <summary>Knows of nothing beyond the player's record: what needs more stays for the map.</summary>
    sealed class PlayerAlone : IAuctionProgress
    {
        public bool HasCompletedPinGoals(string pinId) => false;

        public bool HasCompletedNormalCollection(Rarity rarity) => false;

        public bool HasDiscoveredItem(string itemConfigId) => false;
    }

    static readonly PlayerAlone progress = new();

    readonly Listeners listeners = new();
    Text price = null!;

    protected override void OnCreated() => listeners.Add<OnEndLoadGameSystems>(_ => Show());

    protected override void OnEnabled() => Show();

    protected override void OnDestroyed() => listeners.RemoveAll();

    void Show() => price.Content = Choose() is { } auction && Price(auction) is { } cost
        ? $"{HelperConvertAndFormat.GetTextIcon(cost.currencySubType)} {HelperConvertAndFormat.FormatNumber(cost.price)}"
        : "";

    static SettingsAuctionData? Choose()
    {
        var player = Containers.Get<RuntimePlayerDataScriptable>().Data;
        var now = GameTimeController.GetServerCurrentTime();
        var open = Containers.Get<DatabaseAuctionsScriptable>().auctions
            .FindAll(auction => auction.gameplayType == GameplayType.CLASSIC && auction.IsPlayable(player, progress, now));
        return open.Where(auction => auction.suggestPrice <= player.playerWallet.sc).MaxBy(static auction => auction.suggestPrice)
            ?? open.MinBy(static auction => auction.suggestPrice);
    }

    static CostData? Price(SettingsAuctionData auction) => auction.GetCostForCurrentNumEntries(1)?.cost is [var cost, ..]
        ? Currencies.CreateCost(SubTypes.GetCurrencyTypeFromString(cost.currencyType, cost.currencySubType), cost.price)
        : null;

    static void Enter()
    {
        if (Choose() is not { } auction)
            return;
        var cost = Price(auction);
        if (cost is not null && !Containers.Get<RuntimePlayerWalletScriptable>().Data.CheckCost(cost))
            Send(new TriggerBuyMoreStore(CityPages.Main, "", "", costData: cost));
        else
            Send(new OnAuctionEnterButtonPressed(auction.id, auction, hasDiscount: false, cost?.currencySubType.ToString() ?? ""));
    }

    public static void Build(SceneObject corner)
    {
        Text price = null!;
        var button = corner.Pressable(Theme.ButtonOf(Style.Buy).Box with { Radius = 24 }, Enter, "auction", face =>
        {
            face.Icon("hammer").Object.Pinned(new(0, 0.5f), new(PictureSize), new(Theme.Room, 0));
            var letters = Theme.ButtonOf(Style.Buy).Text with { Align = TextAlign.Left, Wraps = false };
            var room = new Vector2(Width - PictureSize - Theme.Room * 2.5f, 30);
            face.Text(new LocalizedText(Texts.Auction, "to_auction"), letters with { Size = 22 }).Object.Pinned(new(0, 0.5f), room, new(PictureSize + Theme.Room * 1.6f, 14));
            price = face.Text("", letters with { Size = 19 });
            price.Object.Pinned(new(0, 0.5f), room, new(PictureSize + Theme.Room * 1.6f, -16));
        }).Heard();
        button.Object.Sized(Width, Height);
        button.Object.Add<AuctionButton>(one => one.price = price);
    }
}
