namespace Vantor;

/// <summary>Routes to the store's pages and popups, for screenshots.</summary>
public sealed class StorePageRoutes : IPageRoutes
{
    public IEnumerable<PageRoute> Routes =>
    [
        new("store", static () => OpenStore("")) { PrepareTestPlayer = CreatePlayerChanges(9) },
        .. ((string[])["offers", "HCGroup", "SCGroup", "ENERGYGroup", "boxes", "power_ups", "ResourcePackages"])
            .Select(static group => new PageRoute($"store {group}", () => OpenStore(group)) { PrepareTestPlayer = CreatePlayerChanges(9) }),
        .. (((CurrencyType Currency, int Price)[])[(CurrencyType.SC, 14_000), (CurrencyType.HC, 300),
            (CurrencyType.ENERGY, 30), (CurrencyType.TOOL, 40), (CurrencyType.BRICK, 40)])
            .Select(static missingCurrency => new PageRoute($"missing {missingCurrency.Currency}",
                () => OpenMissingCurrencyPopup(missingCurrency.Currency, missingCurrency.Price)) { PrepareTestPlayer = CreatePlayerChanges(9) }),
        .. (((string Offer, int Level)[])[("trailer", 9), ("builder", 16), ("truck", 16)])
            .Select(
                static entry => new PageRoute($"offer {entry.Offer}", () => OpenOffer(entry.Offer)) { PrepareTestPlayer = CreatePlayerChanges(entry.Level) }),
        new(StorePageNames.Offer, static () => OpenOffer("starter")) { PrepareTestPlayer = CreatePlayerChanges(9) },
        new("payment", static () => OpenPayment(false)) { PrepareTestPlayer = CreatePlayerChanges(9) },
        new("payment paid", static () => OpenPayment(true)) { PrepareTestPlayer = CreatePlayerChanges(9) },
        new(StorePageNames.ExternalPurchases, PlayLatePayment) { PrepareTestPlayer = CreatePlayerChanges(9) },
        new(StorePageNames.BuyQuestion, static () =>
            RunAndComplete(static () => PurchasePopups.AskForConfirmation(Catalog.GetProductByID("box_gold")!,
                static () => { }))) { PrepareTestPlayer = CreatePlayerChanges(9) },
        new("bought", static () => RunAndComplete(static () => PurchasePopups.ShowSuccess(Catalog.GetProductByID("hc_pack_2")).Forget())),
        new("not bought", static () => RunAndComplete(static () => PurchasePopups.ShowError(new(PurchaseOutcome.DeliveredLater)).Forget())),
        new(StorePageNames.SupportRefunds, static () =>
            RunAndComplete(static () => SupportRefundsPopup.AddRefunds([new() { rewardsData = [.. Catalog.GetProductByID("starter_bundle")!.rewards] }]))),
    ];

    static StoreData Catalog => GameData.StoreSettings.storeData;

    static Action<PlayerData> CreatePlayerChanges(int level) => player =>
    {
        player.playerStatus.level = level;
        player.playerWallet.Coins = 12_400;
        player.playerWallet.Gems = 215;
        player.playerWallet.energy = 18;
        player.playerWallet.materialsWallet.materialsData.ForEach(static material => material.value = 23);
    };

    static async Task OpenStore(string section)
    {
        await HelperCore.WaitUntil(static () => IAPController.Instance.hasSuccessfullyInitialized);
        Send(new TriggerBuyMoreStore("", "", section, goDirectlyToStore: true));
    }

    static async Task OpenMissingCurrencyPopup(CurrencyType currency, int price)
    {
        await HelperCore.WaitUntil(static () => IAPController.Instance.hasSuccessfullyInitialized);
        Send(new TriggerBuyMoreStore("", "", "", costData: Currencies.CreateCost(currency, price)));
    }

    static async Task OpenOffer(string id)
    {
        await HelperCore.WaitUntil(static () => IAPController.Instance.hasSuccessfullyInitialized);
        StoreOfferQueue.Current.OpenOffer(Catalog.offerBanners.Find(offer => offer.id == id)!);
    }

    static async Task OpenPayment(bool pays)
    {
        await HelperCore.WaitUntil(static () => IAPController.Instance.hasSuccessfullyInitialized);
        BuyGems().Forget();
        await HelperCore.WaitUntil(static () => World.Current.Scenes.Find<PaymentWindow>() is not null);
        await Wait.Seconds(1);
        if (pays)
            World.Current.Scenes.Find<PaymentWindow>()!.buttonRow.GetInBranch<EnterKeyShortcut>()!.button.Click();
    }

    /// <summary>
    /// Pays for a product that isn't delivered at once. First a popup tells the player to wait, then another popup shows the delivered product.
    /// </summary>
    static async Task PlayLatePayment()
    {
        World.Current.GetSingleton<TestPaymentSettings>().NextPaymentResult = TestPaymentSettings.TestPaymentResult.Late;
        await OpenPayment(true);
        var pages = GameData.Pages;
        await HelperCore.WaitUntil(() => pages.IsTopPopup(StorePageNames.BuyError));
        Send(new TriggerClosePopup());
        await HelperCore.WaitUntil(() => pages.IsTopPopup(StorePageNames.ExternalPurchases));
    }

    /// <summary>Buys a pack of gems in the same way as a button in the store.</summary>
    static async Task BuyGems()
    {
        var result = await IAPController.Instance.InitiatePurchase("hc_pack_2");
        await (result.IsBought ? PurchasePopups.ShowSuccess(Catalog.GetProductByID("hc_pack_2")) : PurchasePopups.ShowError(result));
    }

    static Task RunAndComplete(Action open)
    {
        open();
        return Task.CompletedTask;
    }
}
