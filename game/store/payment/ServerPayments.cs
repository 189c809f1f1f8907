namespace Vantor;

/// <summary>
/// Payments through the game server, which knows the prices and the player's money. The player confirms each one in a <see cref="PaymentWindow"/>.
/// </summary>
public sealed class ServerPayments : IPaymentService
{
    const float SecondsToNextLook = 5, LateSeconds = 60;

    PaymentsResponse? terms;
    readonly OneAtATime looking = new();

    public event Action<StoreProduct>? Delivered;

    public string Account => terms is null ? "" : Read(terms.account);

    static string Read(PaymentLine line) => TextFormat.Fill(StringTables.Get(Texts.Store, line.key), [.. line.values.Select(HelperConvertAndFormat.FormatNumber)]);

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
            var before = Account;
            terms = result;
            if (Account != before)
                Send(new OnPaymentAccountChanged());
        }
        return answer.isSuccess;
    }

    void DeliverOrders()
    {
        foreach (var order in terms!.orders)
            Delivered?.Invoke(Describe(order));
    }

    StoreProduct Describe(PaidOrder order) => new(order.storeProductId, Find(order.storeProductId)?.localizedPriceString ?? "", FindPrice(order.storeProductId)?.value ?? 0, order.receipt, PlatformReceipt.Wrap(order.receipt));

    PaymentPrice? FindPrice(string storeProductId) => terms?.prices.Find(price => price.storeProductId == storeProductId);

    public StoreProduct? Find(string storeProductId) => FindPrice(storeProductId) is { } price
        ? new(storeProductId, $"{HelperConvertAndFormat.GetTextIcon(terms!.icon)} {price.text}", price.value)
        : null;

    public bool CanPay(string storeProductId) => FindPrice(storeProductId) is { isTooDear: false };

    public async Task<Payment> Pay(string storeProductId, ProductData ware, BuildingPurchaseParameters? building = null)
    {
        // the player may have more money now, so the prices are loaded again; the game may be reloaded meanwhile
        var (listeners, hasTerms, hasLeft) = (new Listeners(), false, false);
        listeners.Add<TriggerLoadScene>(load => hasLeft |= load.sceneName == GameScenes.Reset);
        try
        {
            hasTerms = await LoadTerms();
        }
        finally
        {
            listeners.RemoveAll();
        }
        if (hasLeft)
            return new(PaymentEnd.Cancelled);
        if (!hasTerms || FindPrice(storeProductId) is not { } price)
            return new(PaymentEnd.Declined);
        var window = PaymentWindow.Open(ware, Find(storeProductId)!.localizedPriceString, !price.isTooDear, Read(price.left), Read(terms!.notice));
        try
        {
            if (!await window.Decision)
                return new(PaymentEnd.Cancelled);
            var payment = await Charge(new() { storeProductId = storeProductId, until = price.until, buildingInfo = building }, price);
            await window.Show(payment.End);
            return payment;
        }
        finally
        {
            window.Close();
            LoadTerms().Forget();
        }
    }

    async Task<Payment> Charge(PayRequest request, PaymentPrice price)
    {
        var trial = World.Current.Slot<PaymentTrial>().Take();
        if (trial == PaymentTrial.End.Declined)
            return new(PaymentEnd.Declined);
        var answer = await new PostAPIWebRequest("store/pay") { Body = request, canFail = true, canFailAutoRetriesCount = 2, hasLoading = false }.Request<PayResponse>();
        if (!answer.isSuccess || trial == PaymentTrial.End.Late)
        {
            LookForOrders(trial == PaymentTrial.End.Late ? LateSeconds : SecondsToNextLook).Forget();
            return new(PaymentEnd.Open);
        }
        if (answer.Result!.order is not { } order)
            return new(PaymentEnd.Declined, Reason: answer.Result.problem switch
            {
                PaymentProblem.TOO_LITTLE_MONEY => Read(price.left),
                PaymentProblem.NOT_FOR_SALE => StringTables.Get(Texts.Store, "buy_error_gone"),
                _ => "",
            });
        var paid = Describe(order);
        if (trial == PaymentTrial.End.Twice)
            World.Current.Post(() => Delivered?.Invoke(paid));
        return new(PaymentEnd.Paid, paid);
    }

    /// <summary>Asks the server until it answers what has become of an open payment.</summary>
    Task LookForOrders(float seconds) => looking.Do(async () =>
    {
        do
            await Wait.Seconds(seconds);
        while (!await LoadTerms());
        DeliverOrders();
    });
}
