using System.Text.Json.Nodes;
using Tests.Game.Auction;
using Tests.Game.Net;
using Vantor.Analytics;

namespace Tests.Game.Analytics;

/// <summary>What the diary of an evening tells.</summary>
public sealed class DiaryJourneyTests : AuctionGameTest
{
    readonly AnalyticsDiary diary;

    string Place => Path.Combine(Folder, "analytics.jsonl");

    public DiaryJourneyTests() : base(SampleProgress.Middle)
    {
        diary = new(Place, Clock, static () => SaveGameController.SessionID);
        World.Slot<OutsideServices>().Events = diary;
    }

    JsonObject[] Read() => [.. File.ReadAllLines(Place).Select(static line => JsonNode.Parse(line)!.AsObject())];

    static string Name(JsonObject line) => line["name"]!.GetValue<string>();

    static Dictionary<string, long> CountFortune()
    {
        var wallet = Player.playerWallet;
        return wallet.materialsWallet.materialsData.Select(static material => (material.currencyType, (long)material.value))
            .Concat([(CurrencyType.SC, wallet.sc), (CurrencyType.HC, wallet.hc)]).ToDictionary(static one => one.Item1.ToString(), static one => one.Item2);
    }

    /// <summary>What the exchanges have brought, less what they took.</summary>
    static Dictionary<string, long> Sum(IEnumerable<JsonObject> lines)
    {
        var sums = new Dictionary<string, long>();
        foreach (var line in lines.Where(static line => Name(line).StartsWith("kd_vp_", StringComparison.Ordinal)))
            foreach (var (key, value) in line["data"]!.AsObject().Where(static one => one.Key.Contains("_currency_id_")))
            {
                var amount = long.Parse(line["data"]![key.Replace("_id_", "_amount_")]!.GetValue<string>());
                var currency = value!.GetValue<string>();
                sums[currency] = sums.GetValueOrDefault(currency) + (key.StartsWith("cost", StringComparison.Ordinal) ? -amount : amount);
            }
        return sums;
    }

    [Fact]
    public void An_evening_stands_there_in_its_order_and_each_coin_is_accounted_for()
    {
        Start();
        Arrive();
        RunUntil(static () => World.Current.Scenes.Find<Vantor.Analytics.UserProperties.UserPropertiesManager>()!.IsInitialized());
        var before = CountFortune();

        HelperCity.GoDirectlyTo(BuildingType.CLEANING, true, true);
        RunUntil(static () => World.Current.Scenes.Find<CleaningController>() is { Object.ActiveInHierarchy: true });
        Rest(90);
        var laundry = World.Scenes.Find<CleaningController>()!;
        var machine = laundry.Machines[0];
        Press(laundry.inventory.uiItemList.optionalItemScrollView.myItems[0]);
        RunUntil(() => machine.machine.State == MachineState.Working);
        Rest(30);
        Press(machine.hcCostButton.buttonUI.button);
        RunUntil(() => machine.machine.State == MachineState.Ready);
        Rest(40);
        Press(machine.readyButton.button);
        RunUntil(() => laundry.cleaningCollectItemView.page.isPageEnabled);
        Rest(150);
        Press(laundry.cleaningCollectItemView.collectItemButton.button);
        RunUntil(() => machine.machine.State == MachineState.Free);
        Rest(60);
        GoBack();
        RunUntil(static () => IsCityFree);

        // the answer to the first collection is lost on the way
        var shop = City.BuildingsView.Where(static view => view.GetCollectData()?.collectType == CurrencyType.SC).MinBy(static view => view.GetCollectData()!.timeMin)!;
        RunUntil(() => shop.buildingSaveData!.GetCurrentCollectValue() > 0);
        for (var times = 0; times < 12; times++)
            Proxy.Faults.Enqueue(FaultyProxy.Fault.Status500);
        shop.DoCollect();
        Rest(600);
        Proxy.Faults.Clear();
        shop.DoCollect();
        Rest(120);

        Enter();
        PlayUntil(static () => Pages.currentPage == AuctionPages.Haul, static unit => unit == 0);
        PlayUntil(static () => IsHome, static _ => false);
        Rest(60);
        var after = CountFortune();
        World.Quit();
        diary.Dispose();

        // whoever is shown the file learns nothing about the player's person, his computer or his account
        var text = File.ReadAllText(Place);
        var identity = JsonNode.Parse(File.ReadAllText(Path.Combine(Folder, "identity.json")))!.AsObject();
        string[] secrets = [Folder, Environment.MachineName, Player.playerInfo.username, .. identity.Where(static one => one.Key.EndsWith("redential", StringComparison.Ordinal)).Select(static one => (string?)one.Value ?? "")];
        Assert.DoesNotContain(secrets, secret => secret.Length > 3 && text.Contains(secret));

        var lines = Read();
        Assert.Equal("kd_game_quit", Name(lines[^1]));
        string[] expected = ["kd_session_start", "kd_remote_applied", "cleaning_started", "cleaning_finished", "auction_started", "auction_finished", "haul_items_collected", "kd_game_quit"];
        Assert.Equal(expected, lines.Select(Name).Where(expected.Contains));
        Assert.Equal("HC", lines.Single(static line => Name(line) == "cleaning_finished")["data"]!["used_hurry_up"]!.GetValue<string>());
        var sums = Sum(lines);
        Assert.Equal(after.ToDictionary(static one => one.Key, one => one.Value - before[one.Key]), after.ToDictionary(static one => one.Key, one => sums.GetValueOrDefault(one.Key)));
    }
}
