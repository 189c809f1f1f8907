namespace Vantor;

/// <summary>
/// Sends payments to the game server, which knows the prices and the player's money. The player confirms each payment in a <see cref="PaymentWindow"/>.
/// </summary>
public sealed class ServerPaymentClient : IPaymentService
{
    const float RetrySeconds = 5, LateDeliverySeconds = 60;

    PaymentPricesResponse? paymentPrices;
    readonly SingleTaskRunner orderRunner = new();

    public event Action<StoreProduct>? PaymentReceived;

    public string AccountBalanceText => paymentPrices is null ? "" : GetText(paymentPrices.account);

    static string GetText(LocalizedPaymentText text)
    {
        object[] placeholderValues = [.. text.values.Select(HelperConvertAndFormat.FormatNumber)];
        return TextFormat.FillPlaceholders(StringTables.Get(TextTables.Store, text.key), placeholderValues);
    }

    /// <summary>Loads the prices of all products. Also delivers the products that were paid earlier, but not delivered yet.</summary>
    public async Task<bool> LoadProducts(IReadOnlyCollection<(string Id, ProductType Type)> products)
    {
        if (!await LoadPrices())
            return false;

        DeliverOrders();
        return true;
    }

    /// <summary>Loads the prices, the player's money and the orders that aren't delivered yet. Returns false if the server can't be reached.</summary>
    async Task<bool> LoadPrices()
    {
        var request = new GetAPIWebRequest("store/payments") { canFail = true, hasLoading = false };
        var result = await request.Request<PaymentPricesResponse>();
        if (!result.TryGetResponse(out var response))
            return false;

        // AccountBalanceText is made from the response that was stored last
        var previousBalance = AccountBalanceText;
        paymentPrices = response;
        if (AccountBalanceText != previousBalance)
            Send(new OnPaymentAccountChanged());
        return true;
    }

    /// <summary>Reports the paid orders to the listener, which delivers their products.</summary>
    void DeliverOrders()
    {
        foreach (var order in paymentPrices!.orders)
            PaymentReceived?.Invoke(CreateProduct(order));
    }

    StoreProduct CreateProduct(PaidOrder order)
    {
        // the product is unknown if the server no longer sells it
        var priceText = FindProduct(order.storeProductId)?.localizedPriceString ?? "";
        var price = FindPrice(order.storeProductId)?.value ?? 0;
        return new(order.storeProductId, priceText, price, order.receipt, PlatformReceiptFactory.CreateReceipt(order.receipt));
    }

    /// <summary>Returns the price that the server has sent for a product, or null if there is none.</summary>
    PaymentPrice? FindPrice(string storeProductId) => paymentPrices?.prices.Find(price => price.storeProductId == storeProductId);

    /// <summary>Returns a product with its price as text, or null if the server has sent no price for it.</summary>
    public StoreProduct? FindProduct(string storeProductId)
    {
        var price = FindPrice(storeProductId);
        if (price is null)
            return null;

        var currencyIcon = HelperConvertAndFormat.GetTextIcon(paymentPrices!.icon);
        return new(storeProductId, $"{currencyIcon} {price.text}", price.value);
    }

    public bool CanAfford(string storeProductId) => FindPrice(storeProductId) is { isTooDear: false };

    /// <summary>Asks the player to confirm a payment, and sends it to the server.</summary>
    public async Task<PaymentResult> Pay(string storeProductId, ProductData product, BuildingPurchaseParameters? building = null)
    {
        var (hasPrices, isGameRestarting) = await LoadPricesAndWatchForRestart();
        if (isGameRestarting)
            return new(PaymentOutcome.Cancelled);

        var price = hasPrices ? FindPrice(storeProductId) : null;
        if (price is null)
            return new(PaymentOutcome.Declined);

        var window = OpenWindow(product, price);
        try
        {
            var isConfirmed = await window.PaymentConfirmedByPlayer;
            if (!isConfirmed)
                return new(PaymentOutcome.Cancelled);

            var request = new ChargePlayerRequest { storeProductId = storeProductId, until = price.until, buildingInfo = building };
            var payment = await SendPayment(request, price);
            await window.ShowPaymentResult(payment.Outcome);
            return payment;
        }
        finally
        {
            window.Close();
            UpdateBalance().Forget();
        }
    }

    PaymentWindow OpenWindow(ProductData product, PaymentPrice price)
    {
        var priceText = FindProduct(price.storeProductId)!.localizedPriceString;
        return PaymentWindow.OpenWindow(product, priceText, canPay: !price.isTooDear,
            remainingMoneyText: GetRemainingMoneyText(price), paymentMethodText: GetText(paymentPrices!.notice));
    }

    /// <summary>Returns a text that says how much money the player will have after a payment, or when the player will have enough for it.</summary>
    static string GetRemainingMoneyText(PaymentPrice price) => GetText(price.left);

    /// <summary>Loads the current prices. Also returns whether the game was restarted in the meantime, because this cancels a payment.</summary>
    async Task<(bool HasPrices, bool IsGameRestarting)> LoadPricesAndWatchForRestart()
    {
        var isGameRestarting = false;
        var listeners = new Listeners();
        listeners.Add<TriggerLoadScene>(load =>
        {
            if (load.sceneName == GameSceneNames.GameRestart)
                isGameRestarting = true;
        });
        try
        {
            var hasPrices = await LoadPrices();
            return (hasPrices, isGameRestarting);
        }
        finally
        {
            listeners.RemoveAll();
        }
    }

    /// <summary>Loads the balance that is left after a payment. Tries again until the server answers.</summary>
    async Task UpdateBalance()
    {
        while (!await LoadPrices())
            await Wait.Seconds(RetrySeconds);
    }

    /// <summary>Lets the server take the money. Simulates a fault of the payment service if a test has asked for it.</summary>
    async Task<PaymentResult> SendPayment(ChargePlayerRequest request, PaymentPrice price)
    {
        var simulatedFault = World.Current.GetSingleton<TestPaymentSettings>().GetAndClearNextPaymentResult();
        if (simulatedFault == TestPaymentSettings.TestPaymentResult.Declined)
            return new(PaymentOutcome.Declined);

        var webRequest = new PostAPIWebRequest("store/pay") { Body = request, canFail = true, canFailAutoRetriesCount = 2, hasLoading = false };
        var result = await webRequest.Request<PaymentResponse>();
        if (simulatedFault == TestPaymentSettings.TestPaymentResult.Late)
        {
            DeliverOrdersLater(LateDeliverySeconds).Forget();
            return new(PaymentOutcome.Unknown);
        }

        var payment = GetPaymentResult(result, request.storeProductId, price);

        // reports the payment a second time, besides the result of this method
        if (simulatedFault == TestPaymentSettings.TestPaymentResult.Twice && payment.Product is { } paidProduct)
            World.Current.PostToMainThread(() => PaymentReceived?.Invoke(paidProduct));
        return payment;
    }

    /// <summary>Returns whether the player has paid, as the server has answered. If its answer didn't arrive, asks the server again later.</summary>
    PaymentResult GetPaymentResult(WebResult<PaymentResponse> result, string storeProductId, PaymentPrice price)
    {
        if (!result.TryGetResponse(out var response))
        {
            // the server may have taken the money. Then the player gets the product later
            DeliverOrdersLater(RetrySeconds).Forget();
            return new(PaymentOutcome.Unknown);
        }

        return response.order is null
            ? GetResultOfRefusedPayment(response.problem, storeProductId, price)
            : new(PaymentOutcome.Paid, CreateProduct(response.order));
    }

    /// <summary>Returns the result of a payment that the server has refused, with a message for the player that says why.</summary>
    PaymentResult GetResultOfRefusedPayment(PaymentProblem problem, string storeProductId, PaymentPrice price)
    {
        // the player has already paid for this product, and will still receive it
        var isDeliveryPending = paymentPrices!.orders.Exists(order => order.storeProductId == storeProductId);
        if (problem == PaymentProblem.NOT_FOR_SALE && isDeliveryPending)
            return new(PaymentOutcome.Unknown);

        var reason = problem switch
        {
            PaymentProblem.TOO_LITTLE_MONEY => GetRemainingMoneyText(price),
            PaymentProblem.NOT_FOR_SALE => StringTables.Get(TextTables.Store, "buy_error_gone"),
            _ => "",
        };
        return new(PaymentOutcome.Declined, FailureMessage: reason);
    }

    /// <summary>Waits, then loads the paid orders from the server and delivers them. Tries again until the server answers.</summary>
    Task DeliverOrdersLater(float seconds) => orderRunner.RunUnlessBusy(async () =>
    {
        do
            await Wait.Seconds(seconds);
        while (!await LoadPrices());
        DeliverOrders();
    });
}
