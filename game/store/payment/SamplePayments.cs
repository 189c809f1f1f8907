namespace Vantor;

/// <summary>Prices for the samples of the store, where there is no server.</summary>
sealed class SamplePayments : IPaymentService
{
    static readonly Dictionary<string, int> prices = new()
    {
        ["hc_pack_1"] = 5, ["hc_pack_2"] = 10, ["hc_pack_3"] = 30, ["starter_bundle"] = 5, ["starter_bundle_parts"] = 20, ["car_bucket"] = 15, ["monster_truck"] = 25,
    };

    public event Action<StoreProduct>? Delivered { add { } remove { } }

    public string Account => TextFormat.Fill(StringTables.Get(Texts.Store, "practice_card_money"), 10, 5);

    public Task<bool> Start(IReadOnlyCollection<(string Id, ProductType Type)> products) => Task.FromResult(true);

    public StoreProduct? Find(string storeProductId) =>
        prices.TryGetValue(storeProductId, out var price) ? new(storeProductId, $"{HelperConvertAndFormat.GetTextIcon(EnumIcons.PRACTICE_CARD)} {price}", price) : null;

    public Task<Payment> Pay(string storeProductId, ProductData ware) => Task.FromResult(new Payment(PaymentEnd.Cancelled));
}
