namespace Vantor;

/// <summary>Routes to the store's pages and popups, for screenshots.</summary>
public sealed class StorePageRoutes : IPageRoutes
{
    public IEnumerable<PageRoute> Routes =>
    [
        new("store", static () => Visit("")) { PreparePlayer = At(9) },
        .. ((string[])["offers", "HCGroup", "SCGroup", "ENERGYGroup", "boxes", "power_ups", "ResourcePackages"])
            .Select(static group => new PageRoute($"store {group}", () => Visit(group)) { PreparePlayer = At(9) }),
        .. (((CurrencyType Currency, int Price)[])[(CurrencyType.SC, 14_000), (CurrencyType.HC, 300),
            (CurrencyType.ENERGY, 30), (CurrencyType.TOOL, 40), (CurrencyType.BRICK, 40)])
            .Select(static missingCurrency => new PageRoute($"missing {missingCurrency.Currency}",
                () => ShowMissing(missingCurrency.Currency, missingCurrency.Price)) { PreparePlayer = At(9) }),
        .. (((string Offer, int Level)[])[("trailer", 9), ("builder", 16), ("truck", 16)])
            .Select(static entry => new PageRoute($"offer {entry.Offer}", () => Offer(entry.Offer)) { PreparePlayer = At(entry.Level) }),
        new(StorePages.Offer, static () => Offer("starter")) { PreparePlayer = At(9) },
        new("payment", static () => Pay(false)) { PreparePlayer = At(9) },
        new("payment paid", static () => Pay(true)) { PreparePlayer = At(9) },
        new(StorePages.ExternalPurchases, PayLate) { PreparePlayer = At(9) },
        new(StorePages.BuyQuestion, static () =>
            RunAfterStart(static () => PurchasePopups.AskForConfirmation(Catalogue.GetProductByID("box_gold")!, static () => { }))) { PreparePlayer = At(9) },
        new("bought", static () => RunAfterStart(static () => PurchasePopups.ShowSuccess(Catalogue.GetProductByID("hc_pack_2")).Forget())),
        new("not bought", static () => RunAfterStart(static () => PurchasePopups.ShowError(new(PurchaseOutcome.DeliveredLater)).Forget())),
        new(StorePages.SupportRefunds, static () =>
            RunAfterStart(static () => SupportRefundsPopup.AddGifts([new() { rewardsData = [.. Catalogue.GetProductByID("starter_bundle")!.rewards] }]))),
    ];

    static StoreData Catalogue => DataContainers.Get<SettingsIAPStoreScriptable>().Data.storeData;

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

    static async Task ShowMissing(CurrencyType currency, int price)
    {
        await HelperCore.WaitUntil(static () => IAPController.Instance.hasSuccessfullyInitialized);
        Send(new TriggerBuyMoreStore("", "", "", costData: Currencies.CreateCost(currency, price)));
    }

    static async Task Offer(string id)
    {
        await HelperCore.WaitUntil(static () => IAPController.Instance.hasSuccessfullyInitialized);
        OfferQueue.Current.Open(Catalogue.offerBanners.Find(offer => offer.id == id)!);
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

    /// <summary>Pays for a product that is delivered late, after a popup has told the player to wait.</summary>
    static async Task PayLate()
    {
        World.Current.GetSingleton<TestPaymentSettings>().NextResult = TestPaymentSettings.TestPaymentResult.Late;
        await Pay(true);
        var pages = DataContainers.Get<RuntimePagesScriptable>().Data;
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

    static Task RunAfterStart(Action open)
    {
        open();
        return Task.CompletedTask;
    }
}
