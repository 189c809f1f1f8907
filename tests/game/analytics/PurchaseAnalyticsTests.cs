using Tests.Game.City;
using Vantor.Analytics;

namespace Tests.Game.Analytics;

public sealed class PurchaseAnalyticsTests : CityGameTest
{
    [Fact]
    public void Analytics_report_a_purchase_once_with_the_validity_of_its_receipt()
    {
        var notes = new RecordingAnalyticsService();
        World.GetSingleton<PlatformServices>().EventAnalytics = notes;
        StartInCity();
        RunUntil(static () => IAPController.Instance.hasSuccessfullyInitialized
            && World.Current.Scenes.Find<Vantor.Analytics.UserProperties.UserPropertiesManager>()!.IsInitialized());
        var buying = IAPController.Instance.InitiatePurchase("hc_pack_1");
        RunUntil(() => World.Scenes.Find<PaymentWindow>() is { buttonRow.IsActiveInHierarchy: true });
        RunSeconds(0.5f);
        Press(World.Scenes.Find<PaymentWindow>()!.buttonRow.GetAllInBranch<Button>()[1]);
        var bought = WaitForTask(buying);
        RunSeconds(1);
        var data = Assert.Single(notes.Records, static record => record.Name == "kd_iap_purchase").Data!;
        Assert.Equal("hc_pack_1", data["extra_info"]);
        Assert.Equal("5", data["price"]);
        Assert.Equal("True", data["is_valid"]);
        Assert.Equal("True", data["test"]);
        Assert.Equal("HC", Assert.Single(notes.Records, static record => record.Name == "kd_vp_iap").Data!["credit_currency_id_1"]);

        var verifier = World.Scenes.Find<HvIAPValidator>()!;
        Assert.Equal((false, false), WaitForTask(verifier.IsIAPReceiptValid("hc_pack_2", bought.Product!.receipt)));
        Assert.Equal((false, false), WaitForTask(verifier.IsIAPReceiptValid("hc_pack_1", bought.Product.receipt!.Replace(Player.id, "nobody"))));
    }

    sealed class RecordingAnalyticsService : IEventAnalyticsService
    {
        public readonly List<(string Name, AnalyticsParameters? Data)> Records = [];

        public void SetSendingAllowed(bool isAllowed) { }

        public void LogEvent(string name, AnalyticsParameters? parameters) => Records.Add((name, parameters));

        public void SetUserId(string id) { }

        public void SetUserProperties(IReadOnlyDictionary<string, object?> properties) { }
    }
}
