namespace Vantor;

/// <summary>
/// Sends payments to the game server, which knows the prices and the player's money. The player confirms each payment in a <see cref="PaymentWindow"/>.
/// </summary>
public sealed class ServerPaymentService : IPaymentService
{
    const float RetrySeconds = 5, LateSeconds = 60;

    PaymentsResponse? terms;
    readonly SingleTaskRunner waitingForOrders = new();

    public event Action<StoreProduct>? Delivered;

    public string Account => terms is null ? "" : GetText(terms.account);

    static string GetText(PaymentText text) =>
        TextFormat.Fill(StringTables.Get(Texts.Store, text.key), [.. text.values.Select(HelperConvertAndFormat.FormatNumber)]);

    public async Task<bool> Start(IReadOnlyCollection<(string Id, ProductType Type)> products)
    {
        if (!await LoadTerms())
            return false;
        DeliverOrders();
        return true;
    }

    async Task<bool> LoadTerms()
    {
        var answer = await new GetAPIWebRequest("store/payments") { canFail = true, hasLoading = false }.Request<PaymentsResponse>();
        if (answer is { isSuccess: true, Result: { } result })
        {
            var previousAccount = Account;
            terms = result;
            if (Account != previousAccount)
                Send(new OnPaymentAccountChanged());
        }
        return answer.isSuccess;
    }

    void DeliverOrders()
    {
        foreach (var order in terms!.orders)
            Delivered?.Invoke(CreateProduct(order));
    }

    StoreProduct CreateProduct(PaidOrder order) => new(order.storeProductId, Find(order.storeProductId)?.localizedPriceString ?? "",
        FindPrice(order.storeProductId)?.value ?? 0, order.receipt, PlatformReceipt.Create(order.receipt));

    PaymentPrice? FindPrice(string storeProductId) => terms?.prices.Find(price => price.storeProductId == storeProductId);

    public StoreProduct? Find(string storeProductId) => FindPrice(storeProductId) is { } price
        ? new(storeProductId, $"{HelperConvertAndFormat.GetTextIcon(terms!.icon)} {price.text}", price.value)
        : null;

    public bool CanAfford(string storeProductId) => FindPrice(storeProductId) is { isTooDear: false };

    public async Task<PaymentResult> Pay(string storeProductId, ProductData product, BuildingPurchaseParameters? building = null)
    {
        // loads the prices again, and listens for a reload of the game, which cancels the payment
        var (listeners, hasTerms, isReloading) = (new Listeners(), false, false);
        listeners.Add<TriggerLoadScene>(load => isReloading |= load.sceneName == GameScenes.Reset);
        try
        {
            hasTerms = await LoadTerms();
        }
        finally
        {
            listeners.RemoveAll();
        }
        if (isReloading)
            return new(PaymentOutcome.Cancelled);
        if (!hasTerms || FindPrice(storeProductId) is not { } price)
            return new(PaymentOutcome.Declined);
        var window = PaymentWindow.Open(product, Find(storeProductId)!.localizedPriceString, !price.isTooDear, GetText(price.left), GetText(terms!.notice));
        try
        {
            if (!await window.Decision)
                return new(PaymentOutcome.Cancelled);
            var payment = await Charge(new() { storeProductId = storeProductId, until = price.until, buildingInfo = building }, price);
            await window.ShowResult(payment.Outcome);
            return payment;
        }
        finally
        {
            window.Close();
            LoadTerms().Forget();
        }
    }

    async Task<PaymentResult> Charge(PayRequest request, PaymentPrice price)
    {
        var testResult = World.Current.GetSingleton<TestPaymentSettings>().TakeResult();
        if (testResult == TestPaymentSettings.TestPaymentResult.Declined)
            return new(PaymentOutcome.Declined);
        var answer = await new PostAPIWebRequest("store/pay") { Body = request, canFail = true, canFailAutoRetriesCount = 2, hasLoading = false }
            .Request<PayResponse>();
        if (!answer.isSuccess || testResult == TestPaymentSettings.TestPaymentResult.Late)
        {
            WaitForOrders(testResult == TestPaymentSettings.TestPaymentResult.Late ? LateSeconds : RetrySeconds).Forget();
            return new(PaymentOutcome.Unknown);
        }
        if (answer.Result!.order is not { } order)
            return new(PaymentOutcome.Declined, Reason: answer.Result.problem switch
            {
                PaymentProblem.TOO_LITTLE_MONEY => GetText(price.left),
                PaymentProblem.NOT_FOR_SALE => StringTables.Get(Texts.Store, "buy_error_gone"),
                _ => "",
            });
        var paid = CreateProduct(order);
        if (testResult == TestPaymentSettings.TestPaymentResult.Twice)
            World.Current.Post(() => Delivered?.Invoke(paid));
        return new(PaymentOutcome.Paid, paid);
    }

    /// <summary>Asks the server again and again, until it answers whether an open payment has succeeded.</summary>
    Task WaitForOrders(float seconds) => waitingForOrders.Run(async () =>
    {
        do
            await Wait.Seconds(seconds);
        while (!await LoadTerms());
        DeliverOrders();
    });
}
