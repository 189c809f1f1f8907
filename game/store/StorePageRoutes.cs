namespace Vantor;

/// <summary>Routes to the store's pages and popups, for screenshots.</summary>
public sealed class StorePageRoutes : IPageRoutes
{
    static readonly string[] sections = ["offers", "HCGroup", "SCGroup", "ENERGYGroup", "boxes", "power_ups", "ResourcePackages"];

    /// <summary>Prices that are too high for the test player.</summary>
    static readonly (CurrencyType Currency, int Price)[] unaffordablePrices =
    [
        (CurrencyType.SC, 14_000),
        (CurrencyType.HC, 300),
        (CurrencyType.ENERGY, 30),
        (CurrencyType.TOOL, 40),
        (CurrencyType.BRICK, 40),
    ];

    /// <summary>Offers, with a player level at which they are available.</summary>
    static readonly (string Id, int Level)[] offers = [("trailer", 9), ("builder", 16), ("truck", 16)];

    public IEnumerable<PageRoute> Routes =>
    [
        CreateRoute("store", static () => OpenStore(section: "")),
        .. sections.Select(static section => CreateRoute($"store {section}", () => OpenStore(section))),
        .. unaffordablePrices.Select(static cost => CreateRoute($"missing {cost.Currency}", () => OpenMissingCurrencyPopup(cost.Currency, cost.Price))),
        .. offers.Select(static offer => CreateRoute($"offer {offer.Id}", () => OpenOffer(offer.Id), offer.Level)),
        CreateRoute(StorePageNames.Offer, static () => OpenOffer("starter")),
        CreateRoute("payment", static () => OpenPayment(pays: false)),
        CreateRoute("payment paid", static () => OpenPayment(pays: true)),
        CreateRoute(StorePageNames.ExternalPurchases, PlayLatePayment),
        CreateRoute(StorePageNames.PurchaseConfirmation, OpenConfirmation),
        new("bought", OpenSuccessMessage),
        new("not bought", OpenErrorMessage),
        new(StorePageNames.SupportRefunds, OpenRefund),
    ];

    static StoreData Catalog => GameData.StoreSettings.storeData;

    /// <summary>Creates a route for a test player with a certain level and a medium amount of all currencies.</summary>
    static PageRoute CreateRoute(string name, Func<Task> open, int level = 9) => new(name, open)
    {
        PrepareTestPlayer = player =>
        {
            player.playerStatus.level = level;
            player.playerWallet.Coins = 12_400;
            player.playerWallet.Gems = 215;
            player.playerWallet.energy = 18;
            player.playerWallet.materialsWallet.materialsData.ForEach(static material => material.value = 23);
        },
    };

    /// <summary>Opens the store, and scrolls to a group of products.</summary>
    /// <param name="section">The id of the group. With an empty text, the store doesn't scroll.</param>
    static async Task OpenStore(string section)
    {
        await HelperCore.WaitUntil(static () => IAPController.Instance.hasSuccessfullyInitialized);
        Send(new TriggerBuyMoreStore(sourcePage: "", sourcePopupPage: "", storeSession: section, goDirectlyToStore: true));
    }

    static async Task OpenMissingCurrencyPopup(CurrencyType currency, int price)
    {
        await HelperCore.WaitUntil(static () => IAPController.Instance.hasSuccessfullyInitialized);
        Send(new TriggerBuyMoreStore(sourcePage: "", sourcePopupPage: "", storeSession: "", costData: Currencies.CreateCost(currency, price)));
    }

    static async Task OpenOffer(string id)
    {
        await HelperCore.WaitUntil(static () => IAPController.Instance.hasSuccessfullyInitialized);
        StoreOfferQueue.Current.OpenOffer(Catalog.offerBanners.Find(offer => offer.id == id)!);
    }

    /// <summary>Opens the payment window for a pack of gems. If the test player pays, also presses the button.</summary>
    static async Task OpenPayment(bool pays)
    {
        await HelperCore.WaitUntil(static () => IAPController.Instance.hasSuccessfullyInitialized);
        BuyGems().Forget();
        await HelperCore.WaitUntil(static () => World.Current.Scenes.Find<PaymentWindow>() is not null);
        await Wait.Seconds(1);
        if (!pays)
            return;

        // of the window's buttons, the one that pays is the one that the Enter key presses
        var buttonRow = World.Current.Scenes.Find<PaymentWindow>()!.buttonRow;
        var payButton = buttonRow.GetInBranch<EnterKeyShortcut>()!.button;
        payButton.Click();
    }

    /// <summary>
    /// Pays for a product that isn't delivered at once. First a popup tells the player to wait, then another popup shows the delivered product.
    /// </summary>
    static async Task PlayLatePayment()
    {
        World.Current.GetSingleton<TestPaymentSettings>().NextPaymentResult = TestPaymentSettings.TestPaymentResult.Late;
        await OpenPayment(pays: true);

        // the popup for failed purchases also tells the player to wait for a late delivery
        var pages = GameData.Pages;
        await HelperCore.WaitUntil(() => pages.IsTopPopup(StorePageNames.FailedOrLatePurchase));
        Send(new TriggerClosePopup());

        // this popup shows the delivered product
        await HelperCore.WaitUntil(() => pages.IsTopPopup(StorePageNames.ExternalPurchases));
    }

    /// <summary>Buys a pack of gems in the same way as a button in the store.</summary>
    static async Task BuyGems()
    {
        var result = await IAPController.Instance.InitiatePurchase("hc_pack_2");
        if (result.IsBought)
            await PurchasePopups.ShowSuccess(Catalog.GetProductByID("hc_pack_2"));
        else
            await PurchasePopups.ShowError(result);
    }

    static Task OpenConfirmation()
    {
        PurchasePopups.AskForConfirmation(Catalog.GetProductByID("box_gold")!, static () => { });
        return Task.CompletedTask;
    }

    static Task OpenSuccessMessage()
    {
        // doesn't wait until the popup is closed
        PurchasePopups.ShowSuccess(Catalog.GetProductByID("hc_pack_2")).Forget();
        return Task.CompletedTask;
    }

    static Task OpenErrorMessage()
    {
        // doesn't wait until the popup is closed
        PurchasePopups.ShowError(new(PurchaseOutcome.DeliveredLater)).Forget();
        return Task.CompletedTask;
    }

    static Task OpenRefund()
    {
        var rewards = Catalog.GetProductByID("starter_bundle")!.rewards;
        SupportRefundsPopup.AddRefunds([new() { rewardsData = [.. rewards] }]);
        return Task.CompletedTask;
    }
}
