using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Text.Json.Nodes;
using Tests.Game.Auction;
using Tests.Game.Net;
using Vantor.Analytics;
using Vantor.Theatre;

namespace Tests.Game.Analytics;

/// <summary>Tests the analytics file that the game writes while a player uses many features in one session.</summary>
public sealed class AnalyticsFileJourneyTests : AuctionGameTest
{
    readonly AnalyticsFileWriter analyticsFile;
    bool wasNothingWrittenBeforeConsent;

    string FilePath => Path.Combine(DataFolderPath, "analytics.jsonl");

    public AnalyticsFileJourneyTests() : base(SamplePlayerProgress.Middle)
    {
        analyticsFile = new(FilePath, Clock, static () => SaveGameController.SessionID);
        World.GetSingleton<PlatformServices>().EventAnalytics = analyticsFile;
    }

    JsonObject[] ReadEvents() => [.. File.ReadAllLines(FilePath).Select(static line => JsonNode.Parse(line)!.AsObject())];

    static string GetEventName(JsonObject line) => line["name"]!.GetValue<string>();

    static Dictionary<string, long> CountCurrencies()
    {
        var wallet = Player.playerWallet;
        return wallet.materialsWallet.materialsData.Select(static material => (material.currencyType, (long)material.value))
            .Concat([(CurrencyType.SC, wallet.Coins), (CurrencyType.HC, wallet.Gems)])
            .ToDictionary(static balance => balance.Item1.ToString(), static balance => balance.Item2);
    }

    /// <summary>Returns the balance of each currency according to the analytics events: everything received minus everything spent.</summary>
    static Dictionary<string, long> SumTransactions(IEnumerable<JsonObject> lines)
    {
        var sums = new Dictionary<string, long>();
        foreach (var line in lines.Where(static line => GetEventName(line).StartsWith("kd_vp_", StringComparison.Ordinal)))
            foreach (var (key, value) in line["data"]!.AsObject().Where(static property => property.Key.Contains("_currency_id_")))
            {
                var amount = long.Parse(line["data"]![key.Replace("_id_", "_amount_")]!.GetValue<string>());
                var currency = value!.GetValue<string>();
                sums[currency] = sums.GetValueOrDefault(currency) + (key.StartsWith("cost", StringComparison.Ordinal) ? -amount : amount);
            }

        return sums;
    }

    /// <summary>Waits for a while before accepting the terms. Until then, the game must not write any analytics.</summary>
    protected override void AcceptTerms() => AcceptTermsAfterDelay().Forget();

    async Task AcceptTermsAfterDelay()
    {
        await Wait.Seconds(30);
        Thread.Sleep(700);
        wasNothingWrittenBeforeConsent = !File.Exists(FilePath);
        base.AcceptTerms();
    }

    void ChangePlayerName(string name)
    {
        Send(new TriggerOpenPopup(PopupCustomizePlayer.PageName));
        RunUntilPopupOpens(PopupCustomizePlayer.PageName);
        RunSeconds(1);
        var popup = World.Scenes.Find<PopupCustomizePlayer>()!;
        Press(popup.namePlayer.inputField);
        popup.namePlayer.SetTextName("");
        foreach (var letter in name)
            World.Input.AddEvent(new InputEvent(InputKind.Text, default, Character: letter));
        StepWorld(2);
        Press(popup.Object.GetAllInBranch<Button>().First(static button => button.Object.Name == "done"));
        RunUntil(() => IsCityIdle && Player.playerInfo.username == name);
    }

    /// <summary>Cleans an item in the laundry: an ad shortens the waiting time, and gems end it.</summary>
    void CleanItem()
    {
        HelperCity.GoDirectlyTo(BuildingType.CLEANING, true, true);
        RunUntil(static () => World.Current.Scenes.Find<CleaningController>() is { Object.IsActiveInHierarchy: true });
        RunSeconds(1.5f);
        var laundry = World.Scenes.Find<CleaningController>()!;
        var machine = laundry.Machines[0];
        Press(laundry.inventory.uiItemList.optionalItemScrollView.myItems[0]);
        RunUntil(() => machine.machine.State == WorkshopMachineState.Working);
        RunSeconds(1);
        Press(machine.adWatchButton);
        RunUntil(static () => World.Current.Scenes.Find<FakeMediationCanvas>() is { closeButton.IsActiveSelf: true });
        RunSeconds(0.5f);
        Press(World.Scenes.Find<FakeMediationCanvas>()!.closeButton.Get<Button>()!);
        RunUntil(static () => World.Current.Scenes.Find<FakeMediationCanvas>() is null);
        RunSeconds(1);
        if (machine.machine.State == WorkshopMachineState.Working)
            Press(machine.hcCostButton.buttonUI.button);
        RunUntil(() => machine.machine.State == WorkshopMachineState.Finished);
        RunSteps(40);
        Press(machine.readyButton.button);
        RunUntil(() => laundry.cleaningCollectItemView.page.isPageEnabled);
        RunSeconds(2.5f);
        Press(laundry.cleaningCollectItemView.collectItemButton.button);
        RunUntil(() => machine.machine.State == WorkshopMachineState.Free);
        RunSeconds(1);
        GoBack();
        RunUntil(static () => IsCityIdle);
    }

    void SellItem()
    {
        HelperCity.GoDirectlyTo(BuildingType.PAWNSHOP, true, true);
        RunUntil(static () => World.Current.Scenes.Find<PawnshopBuildingMenu>()?.GetSlots().Count > 0);
        RunSeconds(2);
        var shop = World.Scenes.Find<PawnshopBuildingMenu>()!;
        var slot = shop.GetSlots()[0];
        if (slot.GetOfferData() is not { HasBuyer: true })
            Press(slot.hurryUpButton.buttonUI.button);
        RunUntil(() => slot.GetOfferData() is { HasBuyer: true } && slot.checkOfferButton.button.CanBeTapped);
        RunSeconds(1);
        Press(slot.checkOfferButton);
        RunSeconds(1.5f);
        Press(shop.offerPopup.acceptOfferButton);
        RunUntil(() => !slot.pawnshopSlotData.HasItem);
        RunSeconds(1);
        GoBack();
        RunUntil(static () => IsCityIdle);
    }

    void UpgradeLaundry()
    {
        var laundry = City.GetBuildingViewByType(BuildingType.CLEANING)!;
        OpenUpgradePopup(laundry);
        var view = World.Scenes.Find<UpgradeBuildingView>()!;
        while (!laundry.buildingSaveData!.FullMinorLevels(0))
        {
            HoldButton(view.minorUpgradeView.upgradeBt, 90);
            RunUntil(() => !view.minorUpgradeView.minorUpgradesPending);
            StepWorld(60);
        }

        Press(view.majorUpgradeView.costBtTransition);
        RunUntil(() => laundry.buildingSaveData.endDateTime is not null);
        RunSeconds(1);
        GoBack();
        RunUntil(static () => IsCityIdle);
    }

    /// <summary>Collects the income of a building twice, because the response to the first request is lost.</summary>
    void CollectIncomeTwice()
    {
        var shop = City.BuildingsView.Where(static view => view.GetCollectData()?.collectType == CurrencyType.SC)
            .MinBy(static view => view.GetCollectData()!.timeMin)!;
        RunUntil(() => shop.buildingSaveData!.GetCurrentCollectValue() > 0);
        for (var times = 0; times < 12; times++)
            Proxy.NextFaults.Enqueue(FaultyProxy.Fault.Status500);
        shop.DoCollect();
        RunSeconds(10);
        Proxy.NextFaults.Clear();
        shop.DoCollect();
        RunSeconds(2);
    }

    void EnterAuctionByMap()
    {
        Press(World.Scenes.FindAll<Button>().Single(static button => button.Object.Name == "to the auctions"));
        WaitForPage(MapPageNames.Map);
        GameData.MapPins.GetPinOnMap("Auction_Core_1")!.EnterPinPreAction();
        WaitForPage(MapPageNames.AuctionInfo);
        Press(World.Scenes.Find<StoragePreAuctionView>()!.enterAuctionButtons.First(static button => button.Object.IsActiveInHierarchy));
        RunUntil(static () => Pages.currentPage == AuctionPageNames.CameraAnimation);
    }

    string BuyGems()
    {
        RunUntil(static () => IAPController.Instance.hasSuccessfullyInitialized);
        var buying = IAPController.Instance.InitiatePurchase("hc_pack_1");
        RunUntil(static () => World.Current.Scenes.Find<PaymentWindow>() is { buttonRow.IsActiveInHierarchy: true });
        RunSeconds(0.5f);
        Press(World.Scenes.Find<PaymentWindow>()!.buttonRow.GetAllInBranch<Button>()[1]);
        return WaitForTask(buying).Product!.receipt!;
    }

    [Fact]
    public void Analytics_file_of_a_session_has_all_transactions_and_no_personal_data()
    {
        StartGame();
        World.GetSingleton<PlatformServices>().Games = new NamedGamesService(World.GetSingleton<PlatformServices>().Games);
        WaitForCityAndClosePopups();
        Assert.True(wasNothingWrittenBeforeConsent);
        ChangePlayerName("Zwiebelgraf");
        RunUntil(static () => World.Current.Scenes.Find<Vantor.Analytics.UserProperties.UserPropertiesManager>()!.IsInitialized());
        var before = CountCurrencies();
        var receipt = BuyGems();
        CleanItem();
        SellItem();
        UpgradeLaundry();
        CollectIncomeTwice();
        EnterAuctionByMap();
        PlayUntil(static () => Pages.currentPage == AuctionPageNames.Haul, static _ => true);
        PlayUntil(static () => IsBackInCity, static _ => false);
        RunSeconds(1);
        var after = CountCurrencies();
        World.NotifyQuit();
        analyticsFile.Dispose();

        // the file must contain nothing that identifies the player, the computer or the account
        var text = File.ReadAllText(FilePath);
        var identity = JsonNode.Parse(File.ReadAllText(Path.Combine(DataFolderPath, "identity.json")))!.AsObject();
        string[] secrets =
        [
            "Zwiebelgraf", World.GetSingleton<PlatformServices>().Games.DisplayName,
            // searches only for a whole value, because a computer's name can be a word such as "work", which is also in the names of events
            $":\"{Environment.MachineName}\"",
            DataFolderPath, "/tmp", FirebaseController.UserToken, File.ReadAllText(Path.Combine(DataFolderPath, "account")),
            .. JsonNode.Parse(HelperCore.ReadPurchaseData(receipt)!)!.AsObject()
                .Where(static property => property.Key is "orderId" or "purchaseToken").Select(static property => (string?)property.Value ?? ""),
            .. identity.Where(static property => property.Key.EndsWith("redential", StringComparison.Ordinal))
                .Select(static property => (string?)property.Value ?? ""),
        ];
        Assert.DoesNotContain(secrets, secret => secret.Length > 3 && text.Contains(secret));

        var lines = ReadEvents();
        Assert.Equal("kd_game_quit", GetEventName(lines[^1]));
        string[] expected = ["kd_session_start", "kd_remote_applied", "kd_iap_purchase", "cleaning_started", "ads_opened_event", "ads_closed_event",
            "cleaning_finished", "pawnshop_item_sold", "building_unlocked", "auction_started", "auction_finished", "haul_items_collected", "kd_game_quit"];
        Assert.Equal(expected, lines.Select(GetEventName).Where(expected.Contains));
        Assert.Equal("true",
            lines.First(static line => GetEventName(line) == "kd_session_start")["data"]!["kd_request_succeeded"]!.ToString(), ignoreCase: true);
        Assert.Equal("HC", lines.Single(static line => GetEventName(line) == "cleaning_finished")["data"]!["used_hurry_up"]!.GetValue<string>());
        Assert.Equal("3", lines.Single(static line => GetEventName(line) == "auction_started")["data"]!["energy_spent"]!.GetValue<string>());
        Assert.NotEqual("[0,0]", lines.Single(static line => GetEventName(line) == "auction_finished")["data"]!["max_bid"]!.GetValue<string>());
        var sums = SumTransactions(lines);
        Assert.Equal(after.ToDictionary(static sum => sum.Key, sum => sum.Value - before[sum.Key]),
            after.ToDictionary(static sum => sum.Key, sum => sums.GetValueOrDefault(sum.Key)));
        Assert.All(ReadDocumentedQueries(), question => Assert.NotEmpty(RunShellCommand(question)));
    }

    static IEnumerable<string> ReadDocumentedQueries([CallerFilePath] string sourceFile = "") =>
        File.ReadLines(Path.Combine(Path.GetDirectoryName(sourceFile)!, "../../../game/analytics/README.md"))
            .Where(static line => line.StartsWith("    jq", StringComparison.Ordinal));

    /// <summary>Runs a shell command from the analytics documentation and returns its output. Returns "no jq" if the jq program isn't installed.</summary>
    string RunShellCommand(string command)
    {
        using var shell = Process.Start(new ProcessStartInfo("sh", ["-c", $"if command -v jq >/dev/null; then {command}; else echo no jq; fi"])
        {
            WorkingDirectory = DataFolderPath,
            RedirectStandardOutput = true,
        })!;
        return shell.StandardOutput.ReadToEnd();
    }

    /// <summary>A player account with an unusual name, so that the test can check that the name isn't in the analytics file.</summary>
    sealed class NamedGamesService(IGamesService realAccount) : IGamesService
    {
        public bool IsAuthenticated => realAccount.IsAuthenticated;

        public string DisplayName => "Quastenflosser";

        public Task<GamesServiceStatus> AuthenticateSilently() => realAccount.AuthenticateSilently();

        public Task<GamesServiceStatus> Authenticate() => realAccount.Authenticate();

        public Task<string> RequestServerAuthCode() => realAccount.RequestServerAuthCode();
    }
}
