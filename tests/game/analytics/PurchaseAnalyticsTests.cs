using Tests.Game.City;
using Vantor.Analytics;

namespace Tests.Game.Analytics;

public sealed class PurchaseAnalyticsTests : CityGameTest
{
    [Fact]
    public void Analytics_report_a_purchase_once_with_the_validity_of_its_receipt()
    {
        var analytics = new RecordingAnalyticsService();
        World.GetSingleton<PlatformServices>().EventAnalytics = analytics;
        StartInCity();

        // waits until the store and the analytics are ready
        RunUntil(static () => IAPController.Instance.hasSuccessfullyInitialized
            && World.Current.Scenes.Find<Vantor.Analytics.UserProperties.UserPropertiesManager>()!.IsInitialized());
        var receipt = BuyGems();
        RunSeconds(1);

        // one event reports the purchase, with the price in play money
        var purchase = Assert.Single(analytics.Records, static record => record.Name == "kd_iap_purchase").Data!;
        Assert.Equal("hc_pack_1", purchase["extra_info"]);
        Assert.Equal("5", purchase["price"]);
        Assert.Equal("True", purchase["is_valid"]);
        Assert.Equal("True", purchase["test"]);

        // another event reports that the player has received gems
        var transaction = Assert.Single(analytics.Records, static record => record.Name == "kd_vp_iap").Data!;
        Assert.Equal($"{CurrencyType.HC}", transaction["credit_currency_id_1"]);

        // the same receipt must be invalid for another product and for another player
        AssertReceiptIsInvalid("hc_pack_2", receipt);
        AssertReceiptIsInvalid("hc_pack_1", receipt.Replace(Player.id, "nobody"));
    }

    void AssertReceiptIsInvalid(string productId, string receipt)
    {
        var result = WaitForTask(World.Scenes.Find<HvIAPValidator>()!.IsIAPReceiptValid(productId, receipt));
        Assert.Equal((IsValid: false, IsTest: false), result);
    }

    /// <summary>Buys a pack of gems, and returns the receipt.</summary>
    string BuyGems()
    {
        var purchase = IAPController.Instance.InitiatePurchase("hc_pack_1");

        // waits until the payment window is open, and has finished its animation
        RunUntil(() => World.Scenes.Find<PaymentWindow>() is { buttonRow.IsActiveInHierarchy: true });
        RunSeconds(0.5f);

        // the first button cancels the payment, and the second one confirms it
        var payButton = World.Scenes.Find<PaymentWindow>()!.buttonRow.GetAllInBranch<Button>()[1];
        Press(payButton);
        return WaitForTask(purchase).Product!.receipt!;
    }

    /// <summary>Keeps all analytics events, so that the test can examine them.</summary>
    sealed class RecordingAnalyticsService : IEventAnalyticsService
    {
        public readonly List<(string Name, AnalyticsParameters? Data)> Records = [];

        public void SetSendingAllowed(bool isAllowed) { }

        public void LogEvent(string name, AnalyticsParameters? parameters) => Records.Add((name, parameters));

        public void SetUserId(string id) { }

        public void SetUserProperties(IReadOnlyDictionary<string, object?> properties) { }
    }
}
