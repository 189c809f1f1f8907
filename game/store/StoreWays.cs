namespace Vantor;

/// <summary>Routes to the store's pages and popups, for screenshots.</summary>
public sealed class StoreWays : IPageWays
{
    public IEnumerable<PageWay> Ways =>
    [
        new("store", static () => Visit("")) { Prepare = At(9) },
        .. ((string[])["offers", "HCGroup", "SCGroup", "ENERGYGroup", "boxes", "power_ups", "ResourcePackages"]).Select(static group => new PageWay($"store {group}", () => Visit(group)) { Prepare = At(9) }),
        .. (((CurrencyType Currency, int Price)[])[(CurrencyType.SC, 14_000), (CurrencyType.HC, 300), (CurrencyType.ENERGY, 30), (CurrencyType.TOOL, 40), (CurrencyType.BRICK, 40)])
            .Select(static need => new PageWay($"missing {need.Currency}", () => Lack(need.Currency, need.Price)) { Prepare = At(9) }),
        .. (((string Offer, int Level)[])[("trailer", 9), ("builder", 16), ("truck", 16)]).Select(static one => new PageWay($"offer {one.Offer}", () => Offer(one.Offer)) { Prepare = At(one.Level) }),
        new(StorePages.Offer, static () => Offer("starter")) { Prepare = At(9) },
        new("payment", static () => Pay(false)) { Prepare = At(9) },
        new("payment paid", static () => Pay(true)) { Prepare = At(9) },
        new(StorePages.ExternalPurchases, PayLate) { Prepare = At(9) },
        new(StorePages.BuyQuestion, static () => Later(static () => PurchasePopups.Ask(Catalogue.GetProductByID("box_gold")!, static () => { }))) { Prepare = At(9) },
        new("bought", static () => Later(static () => PurchasePopups.ShowSuccess(Catalogue.GetProductByID("hc_pack_2")).Forget())),
        new("not bought", static () => Later(static () => PurchasePopups.ShowError(new(PurchaseEnd.Follows)).Forget())),
        new(StorePages.SupportRefunds, static () => Later(static () => SupportRefundsPopup.Receive([new() { rewardsData = [.. Catalogue.GetProductByID("starter_bundle")!.rewards] }]))),
    ];

    static StoreData Catalogue => Containers.Get<SettingsIAPStoreScriptable>().Data.storeData;

    static Action<PlayerData> At(int level) => player =>
    {
        player.playerStatus.level = level;
        (player.playerWallet.sc, player.playerWallet.hc, player.playerWallet.energy) = (12_400, 215, 18);
        player.playerWallet.materialsWallet.materialsData.ForEach(static material => material.value = 23);
    };

    static async Task Visit(string section)
    {
        await HelperCore.WaitUntil(static () => IAPController.Instance.hasSuccessfullyInitialized);
        Send(new TriggerBuyMoreStore("", "", section, goDirectlyToStore: true));
    }

    static async Task Lack(CurrencyType currency, int price)
    {
        await HelperCore.WaitUntil(static () => IAPController.Instance.hasSuccessfullyInitialized);
        Send(new TriggerBuyMoreStore("", "", "", costData: Currencies.CreateCost(currency, price)));
    }

    static async Task Offer(string id)
    {
        await HelperCore.WaitUntil(static () => IAPController.Instance.hasSuccessfullyInitialized);
        OfferQueue.Now.Open(Catalogue.offerBanners.Find(offer => offer.id == id)!);
    }

    static async Task Pay(bool pays)
    {
        await HelperCore.WaitUntil(static () => IAPController.Instance.hasSuccessfullyInitialized);
        Buy().Forget();
        await HelperCore.WaitUntil(static () => World.Current.Scenes.Find<PaymentWindow>() is not null);
        await Wait.Seconds(1);
        if (pays)
            World.Current.Scenes.Find<PaymentWindow>()!.keys.GetInBranch<EnterButtonUI>()!.button.Click();
    }

    /// <summary>Pays for a product that is delivered only after the player has been told to wait.</summary>
    static async Task PayLate()
    {
        World.Current.Slot<PaymentTrial>().Next = PaymentTrial.End.Late;
        await Pay(true);
        var pages = Containers.Get<RuntimePagesScriptable>().Data;
        await HelperCore.WaitUntil(() => pages.GetCurrentPopup() == StorePages.BuyError);
        Send(new TriggerClosePopup());
        await HelperCore.WaitUntil(() => pages.GetCurrentPopup() == StorePages.ExternalPurchases);
    }

    /// <summary>Buys a product in the same way as a button in the store.</summary>
    static async Task Buy()
    {
        var result = await IAPController.Instance.InitiatePurchase("hc_pack_2");
        await (result.IsBought ? PurchasePopups.ShowSuccess(Catalogue.GetProductByID("hc_pack_2")) : PurchasePopups.ShowError(result));
    }

    static Task Later(Action open)
    {
        open();
        return Task.CompletedTask;
    }
}
