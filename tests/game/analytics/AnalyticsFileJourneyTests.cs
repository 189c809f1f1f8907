using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Text.Json.Nodes;
using Tests.Game.Auction;
using Tests.Game.Net;
using Vantor.Analytics;

namespace Tests.Game.Analytics;

/// <summary>Tests the analytics file that the game writes while a player uses many features in one session.</summary>
public sealed class AnalyticsFileJourneyTests : AuctionGameTest
{
    /// <summary>An unusual name, so that the test can check that it isn't in the analytics file.</summary>
    const string PlayerName = "Zwiebelgraf";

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

    /// <summary>Returns the player's balances of coins, gems and materials, by the names that the analytics events use.</summary>
    static Dictionary<string, long> CountCurrencies()
    {
        var wallet = Player.playerWallet;
        var balances = new Dictionary<string, long>
        {
            [$"{CurrencyType.SC}"] = wallet.Coins,
            [$"{CurrencyType.HC}"] = wallet.Gems,
        };
        foreach (var material in wallet.materialsWallet.materialsData)
            balances.Add($"{material.currencyType}", material.value);
        return balances;
    }

    /// <summary>Returns the change of each currency according to the analytics events: everything received minus everything spent.</summary>
    static Dictionary<string, long> SumTransactions(IEnumerable<JsonObject> events)
    {
        // the names of all events about received and spent currencies begin like this
        var transactions = events.Where(static line => GetEventName(line).StartsWith("kd_vp_", StringComparison.Ordinal));
        var sums = new Dictionary<string, long>();
        foreach (var transaction in transactions)
        {
            // "cost_currency_id_1" names a currency, and "cost_currency_amount_1" its amount
            var data = transaction["data"]!.AsObject();
            foreach (var (key, value) in data.Where(static property => property.Key.Contains("_currency_id_")))
            {
                var currency = value!.GetValue<string>();
                var amount = long.Parse(data[key.Replace("_id_", "_amount_")]!.GetValue<string>());
                var isCost = key.StartsWith("cost", StringComparison.Ordinal);
                sums[currency] = sums.GetValueOrDefault(currency) + (isCost ? -amount : amount);
            }
        }

        return sums;
    }

    /// <summary>Waits for a while before accepting the terms. Until then, the game must not write any analytics.</summary>
    protected override void AcceptTerms() => AcceptTermsAfterDelay().Forget();

    async Task AcceptTermsAfterDelay()
    {
        await Wait.Seconds(30);
        // the file is written by another thread, half a second after an event
        Thread.Sleep(700);
        wasNothingWrittenBeforeConsent = !File.Exists(FilePath);
        base.AcceptTerms();
    }

    void ChangePlayerName(string name)
    {
        Send(new TriggerOpenPopup(PopupCustomizePlayer.PageName));
        RunUntilPopupOpens(PopupCustomizePlayer.PageName);
        RunSeconds(1);

        // removes the old name, and types the new one
        var popup = World.Scenes.Find<PopupCustomizePlayer>()!;
        Press(popup.namePlayer.inputField);
        popup.namePlayer.SetTextName("");
        foreach (var letter in name)
            World.Input.AddEvent(new InputEvent(InputKind.Text, default, Character: letter));
        StepWorld(2);

        var doneButton = popup.Object.GetAllInBranch<Button>().First(static button => button.Object.Name == "done");
        Press(doneButton);
        RunUntil(() => IsCityIdle && Player.playerInfo.username == name);
    }

    /// <summary>Cleans an item in the laundry: an ad shortens the waiting time, and gems end it. The pauses let pages finish their animations.</summary>
    void CleanItem()
    {
        var laundry = EnterLaundry();
        var machine = laundry.Machines[0];
        Press(laundry.inventory.uiItemList.optionalItemScrollView.myItems[0]);
        RunUntil(() => machine.machine.State == WorkshopMachineState.Working);
        RunSeconds(1);

        Press(machine.adWatchButton);
        WatchAd();
        RunSeconds(1);

        // the ad takes off half an hour, which can already be enough
        if (machine.machine.State == WorkshopMachineState.Working)
            Press(machine.hcCostButton.buttonUI.button);
        RunUntil(() => machine.machine.State == WorkshopMachineState.Finished);
        RunSteps(40);

        CollectCleanedItem(laundry);
        GoBackToCity();
    }

    CleaningController EnterLaundry()
    {
        EnterBuilding(BuildingType.CLEANING);
        RunUntil(static () => World.Current.Scenes.Find<CleaningController>() is { Object.IsActiveInHierarchy: true });
        RunSeconds(1.5f);
        return World.Scenes.Find<CleaningController>()!;
    }

    void CollectCleanedItem(CleaningController laundry)
    {
        var machine = laundry.Machines[0];
        Press(machine.readyButton.button);
        RunUntil(() => laundry.cleaningCollectItemView.page.isPageEnabled);
        RunSeconds(2.5f);
        Press(laundry.cleaningCollectItemView.collectItemButton.button);
        RunUntil(() => machine.machine.State == WorkshopMachineState.Free);
        RunSeconds(1);
    }

    /// <summary>Sells the first item in the pawnshop. If it has no buyer yet, pays for one. The pauses let pages finish their animations.</summary>
    void SellItem()
    {
        EnterBuilding(BuildingType.PAWNSHOP);
        RunUntil(static () => World.Current.Scenes.Find<PawnshopBuildingMenu>()?.GetSlots().Count > 0);
        RunSeconds(2);
        var shop = World.Scenes.Find<PawnshopBuildingMenu>()!;
        var slot = shop.GetSlots()[0];
        if (!HasBuyer())
        {
            var payForBuyerButton = slot.hurryUpButton.buttonUI.button;
            Press(payForBuyerButton);
        }

        RunUntil(() => HasBuyer() && slot.checkOfferButton.button.CanBeTapped);
        RunSeconds(1);

        // opens the buyer's offer, accepts it, and returns to the city
        Press(slot.checkOfferButton);
        RunSeconds(1.5f);
        Press(shop.offerPopup.acceptOfferButton);
        RunUntil(() => !slot.pawnshopSlotData.HasItem);
        RunSeconds(1);
        GoBackToCity();

        bool HasBuyer() => slot.GetOfferData() is { HasBuyer: true };
    }

    /// <summary>Pays all small steps of the laundry's current level, and starts the upgrade to the next level.</summary>
    void UpgradeLaundry()
    {
        var laundry = City.GetBuildingViewByType(BuildingType.CLEANING)!;
        OpenUpgradePopup(laundry);
        var popup = World.Scenes.Find<UpgradeBuildingView>()!;
        while (!AreAllStepsPaid())
        {
            // while the button is held, it pays one step after the other; the server confirms them together
            HoldButton(popup.minorUpgradeView.upgradeBt, steps: 90);
            RunUntil(() => !popup.minorUpgradeView.minorUpgradesPending);
            StepWorld(60);
        }

        var upgradeButton = popup.majorUpgradeView.costBtTransition;
        Press(upgradeButton);
        RunUntil(() => laundry.buildingSaveData!.endDateTime is not null);
        RunSeconds(1);
        GoBackToCity();

        bool AreAllStepsPaid() => laundry.buildingSaveData!.FullMinorLevels(minorIncreased: 0);
    }

    /// <summary>Tries twice to collect the income of a building. The requests of the first attempt don't reach the server.</summary>
    void CollectIncomeAtSecondAttempt()
    {
        // the building that is the first to have an income
        var building = City.BuildingsView.Where(static view => view.GetCollectData()?.collectType == CurrencyType.SC)
            .MinBy(static view => view.GetCollectData()!.timeMin)!;
        RunUntil(() => building.buildingSaveData!.GetCurrentCollectValue() > 0);

        // the first attempt fails, although the game repeats its request several times
        for (var fault = 0; fault < 12; fault++)
            Proxy.NextFaults.Enqueue(FaultyProxy.Fault.Status500);
        building.DoCollect();
        RunSeconds(10);

        // the second attempt succeeds
        Proxy.NextFaults.Clear();
        building.DoCollect();
        RunSeconds(2);
    }

    /// <summary>Enters an auction from the map, wins all units, and returns to the city.</summary>
    void WinAuction()
    {
        EnterAuctionByMap();
        PlayUntilPage(AuctionPageNames.Haul, wantsUnit: static _ => true);
        PlayUntilBackInCity();
        RunSeconds(1);
    }

    void EnterAuctionByMap()
    {
        Press(World.Scenes.FindAll<Button>().Single(static button => button.Object.Name == "to the auctions"));
        WaitForPage(MapPageNames.Map);

        // opens the pin's page, on which the player can enter the auction
        GameData.MapPins.GetPinOnMap("Auction_Core_1")!.EnterPinPreAction();
        WaitForPage(MapPageNames.AuctionInfo);
        Press(World.Scenes.Find<StoragePreAuctionView>()!.enterAuctionButtons.First(static button => button.Object.IsActiveInHierarchy));
        RunUntil(static () => Pages.currentPage == AuctionPageNames.CameraAnimation);
    }

    /// <summary>Buys a pack of gems, and returns the receipt.</summary>
    string BuyGems()
    {
        RunUntil(static () => IAPController.Instance.hasSuccessfullyInitialized);
        var purchase = IAPController.Instance.InitiatePurchase("hc_pack_1");

        // waits until the payment window is open, and has finished its animation
        RunUntil(static () => World.Current.Scenes.Find<PaymentWindow>() is { buttonRow.IsActiveInHierarchy: true });
        RunSeconds(0.5f);

        // the first button cancels the payment, and the second one confirms it
        var payButton = World.Scenes.Find<PaymentWindow>()!.buttonRow.GetAllInBranch<Button>()[1];
        Press(payButton);
        return WaitForTask(purchase).Product!.receipt!;
    }

    [Fact]
    public void Analytics_file_of_a_session_has_all_transactions_and_no_personal_data()
    {
        StartWithUnusualNames();
        Assert.True(wasNothingWrittenBeforeConsent);

        // uses many features in one session, and quits the game
        var balancesBefore = CountCurrencies();
        var receipt = BuyGems();
        CleanItem();
        SellItem();
        UpgradeLaundry();
        CollectIncomeAtSecondAttempt();
        WinAuction();
        var balancesAfter = CountCurrencies();
        World.NotifyQuit();
        analyticsFile.Dispose();

        AssertFileHasNoPersonalData(receipt);
        var events = ReadEvents();
        AssertEventsOfSession(events);

        // the reported transactions must explain all changes of the player's balances
        var reportedChanges = SumTransactions(events);
        foreach (var (currency, balance) in balancesAfter)
            Assert.Equal(balance - balancesBefore[currency], reportedChanges.GetValueOrDefault(currency));

        // all queries in the documentation must find something in this file
        Assert.All(ReadDocumentedQueries(), query => Assert.NotEmpty(RunShellCommand(query)));
    }

    /// <summary>Starts the game, and gives the player and the player's account unusual names. Waits until the analytics are ready.</summary>
    void StartWithUnusualNames()
    {
        StartGame();
        var platform = World.GetSingleton<PlatformServices>();
        platform.Games = new NamedGamesService(platform.Games);
        WaitForCityAndClosePopups();
        ChangePlayerName(PlayerName);
        RunUntil(static () => World.Current.Scenes.Find<Vantor.Analytics.UserProperties.UserPropertiesManager>()!.IsInitialized());
    }

    void AssertFileHasNoPersonalData(string receipt)
    {
        // texts of up to three letters could be in the file by chance
        var personalData = FindPersonalData(receipt).Where(static text => text.Length > 3);
        var fileText = File.ReadAllText(FilePath);
        Assert.DoesNotContain(personalData, text => fileText.Contains(text));
    }

    /// <summary>Returns all texts that identify the player, the account, the purchase or the computer.</summary>
    string[] FindPersonalData(string receipt)
    {
        var receiptData = JsonNode.Parse(HelperCore.ReadPurchaseData(receipt)!)!.AsObject();
        var purchaseIds = receiptData.Where(static member => member.Key is "orderId" or "purchaseToken");

        var identity = JsonNode.Parse(File.ReadAllText(Path.Combine(DataFolderPath, "identity.json")))!.AsObject();
        var credentials = identity.Where(static member => member.Key.EndsWith("credential", StringComparison.OrdinalIgnoreCase));
        return
        [
            PlayerName,
            World.GetSingleton<PlatformServices>().Games.DisplayName,
            FirebaseController.UserToken,
            File.ReadAllText(Path.Combine(DataFolderPath, "account")),
            .. purchaseIds.Concat(credentials).Select(static member => (string?)member.Value ?? ""),
            // only as a whole value, because a computer can have a name such as "work", which is also in the names of events
            $":\"{Environment.MachineName}\"",
            // the folder for temporary files, in which the data folder is
            DataFolderPath,
            "/tmp",
        ];
    }

    /// <summary>Checks that the most important events are in the right order, and some of their values.</summary>
    static void AssertEventsOfSession(JsonObject[] events)
    {
        string[] expectedNames =
        [
            "kd_session_start", "kd_remote_applied", "kd_iap_purchase", "cleaning_started", "ads_opened_event", "ads_closed_event",
            "cleaning_finished", "pawnshop_item_sold", "building_unlocked", "auction_started", "auction_finished", "haul_items_collected", "kd_game_quit",
        ];
        Assert.Equal(expectedNames, events.Select(GetEventName).Where(expectedNames.Contains));
        Assert.Equal("kd_game_quit", GetEventName(events[^1]));

        Assert.Equal("true", GetValue("kd_session_start", "kd_request_succeeded"), ignoreCase: true);

        // the player has finished the cleaning with gems
        Assert.Equal($"{CurrencyType.HC}", GetValue("cleaning_finished", "used_hurry_up"));

        // entering the auction has cost three units of energy
        Assert.Equal("3", GetValue("auction_started", "energy_spent"));

        // the player has bid for at least one of the two storage units
        Assert.NotEqual("[0,0]", GetValue("auction_finished", "max_bid"));

        string GetValue(string eventName, string key)
        {
            var analyticsEvent = events.Single(line => GetEventName(line) == eventName);
            return analyticsEvent["data"]![key]!.GetValue<string>();
        }
    }

    /// <summary>Returns the commands in the documentation of the analytics file.</summary>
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
