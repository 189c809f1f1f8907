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

    static string GetText(LocalizedPaymentText text) =>
        TextFormat.FillPlaceholders(StringTables.Get(TextTables.Store, text.key), [.. text.values.Select(HelperConvertAndFormat.FormatNumber)]);

    public async Task<bool> LoadProducts(IReadOnlyCollection<(string Id, ProductType Type)> products)
    {
        if (!await LoadPrices())
            return false;
        DeliverOrders();
        return true;
    }

    async Task<bool> LoadPrices()
    {
        var answer = await new GetAPIWebRequest("store/payments") { canFail = true, hasLoading = false }.Request<PaymentPricesResponse>();
        if (answer.TryGetResponse(out var result))
        {
            var previousAccount = AccountBalanceText;
            paymentPrices = result;
            if (AccountBalanceText != previousAccount)
                Send(new OnPaymentAccountChanged());
        }

        return answer.isSuccess;
    }

    void DeliverOrders()
    {
        foreach (var order in paymentPrices!.orders)
            PaymentReceived?.Invoke(CreateProduct(order));
    }

    StoreProduct CreateProduct(PaidOrder order) => new(order.storeProductId, FindProduct(order.storeProductId)?.localizedPriceString ?? "",
        FindPrice(order.storeProductId)?.value ?? 0, order.receipt, PlatformReceiptFactory.CreateReceipt(order.receipt));

    PaymentPrice? FindPrice(string storeProductId) => paymentPrices?.prices.Find(price => price.storeProductId == storeProductId);

    public StoreProduct? FindProduct(string storeProductId) => FindPrice(storeProductId) is { } price
        ? new(storeProductId, $"{HelperConvertAndFormat.GetTextIcon(paymentPrices!.icon)} {price.text}", price.value)
        : null;

    public bool CanAfford(string storeProductId) => FindPrice(storeProductId) is { isTooDear: false };

    public async Task<PaymentResult> Pay(string storeProductId, ProductData product, BuildingPurchaseParameters? building = null)
    {
        // loads the current prices. Meanwhile listens for a restart of the game, which cancels the payment
        var listeners = new Listeners();
        var hasTerms = false;
        var isReloading = false;
        listeners.Add<TriggerLoadScene>(load => isReloading |= load.sceneName == GameSceneNames.GameRestart);
        try
        {
            hasTerms = await LoadPrices();
        }
        finally
        {
            listeners.RemoveAll();
        }

        if (isReloading)
            return new(PaymentOutcome.Cancelled);
        if (!hasTerms || FindPrice(storeProductId) is not { } price)
            return new(PaymentOutcome.Declined);

        var window = PaymentWindow.OpenWindow(product,
            FindProduct(storeProductId)!.localizedPriceString, !price.isTooDear, GetText(price.left), GetText(paymentPrices!.notice));
        try
        {
            if (!await window.PaymentConfirmedByPlayer)
                return new(PaymentOutcome.Cancelled);

            var payment = await SendPayment(new() { storeProductId = storeProductId, until = price.until, buildingInfo = building }, price);
            await window.ShowPaymentResult(payment.Outcome);
            return payment;
        }
        finally
        {
            window.Close();
            UpdateBalance().Forget();
        }
    }

    /// <summary>Loads the balance that is left after a payment. Tries again until the server answers.</summary>
    async Task UpdateBalance()
    {
        while (!await LoadPrices())
            await Wait.Seconds(RetrySeconds);
    }

    async Task<PaymentResult> SendPayment(ChargePlayerRequest request, PaymentPrice price)
    {
        var testResult = World.Current.GetSingleton<TestPaymentSettings>().GetAndClearNextPaymentResult();
        if (testResult == TestPaymentSettings.TestPaymentResult.Declined)
            return new(PaymentOutcome.Declined);

        var answer = await new PostAPIWebRequest("store/pay") { Body = request, canFail = true, canFailAutoRetriesCount = 2, hasLoading = false }
            .Request<PaymentResponse>();
        if (!answer.isSuccess || testResult == TestPaymentSettings.TestPaymentResult.Late)
        {
            DeliverOrdersLater(testResult == TestPaymentSettings.TestPaymentResult.Late ? LateDeliverySeconds : RetrySeconds).Forget();
            return new(PaymentOutcome.Unknown);
        }

        // the player has already paid for this product, and the server accepts no second payment before it has delivered the product
        if (answer.Result!.problem == PaymentProblem.NOT_FOR_SALE && paymentPrices!.orders.Exists(paid => paid.storeProductId == request.storeProductId))
            return new(PaymentOutcome.Unknown);
        if (answer.Result.order is not { } order)
            return new(PaymentOutcome.Declined, FailureMessage: answer.Result.problem switch
            {
                PaymentProblem.TOO_LITTLE_MONEY => GetText(price.left),
                PaymentProblem.NOT_FOR_SALE => StringTables.Get(TextTables.Store, "buy_error_gone"),
                _ => "",
            });

        var paid = CreateProduct(order);
        if (testResult == TestPaymentSettings.TestPaymentResult.Twice)
            World.Current.PostToMainThread(() => PaymentReceived?.Invoke(paid));
        return new(PaymentOutcome.Paid, paid);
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
