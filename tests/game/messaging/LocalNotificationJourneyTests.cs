using Tests.Game.City;
using Vantor.Assemble;
using static Vantor.LocalNotificationType;

namespace Tests.Game.Messaging;

/// <summary>Tests that each waiting time in the game schedules a notification for its end.</summary>
public sealed class LocalNotificationJourneyTests() : CityGameTest(SamplePlayerProgress.Middle)
{
    /// <summary>Returns when a notification is due, in the server's time, or null if it isn't scheduled.</summary>
    static DateTime? GetDueTime(LocalNotificationType type, string id)
    {
        var notification = GameData.Get<RuntimeLocalNotificationScriptable>().Data.GetLocalNotification(type, id);
        if (notification is null)
            return null;

        var localTime = notification.localNotificationSettings.fireTime;
        return TimeZoneInfo.ConvertTimeToUtc(localTime, World.Current.Clock.LocalTimeZone);
    }

    static RuntimeItemData FindItem(Predicate<RuntimeItemData> condition) => Player.playerInventory.itemsData.Find(condition)!;

    static T FindFreeSlot<T>(List<T> slots) where T : RentableSlotData => slots.Find(static slot => slot.IsFree)!;

    [Fact]
    public void Notification_is_scheduled_for_each_waiting_time_and_cancelled_with_it()
    {
        StartGame();
        WaitForCityAndClosePopups();
        GiveMoneyAndMaterials();
        AllowNotificationsAtAllTimes();

        // selects any building, because the game needs one for the following requests
        GameData.SelectedBuilding.SetSelectedSaveBuilding(Player.playerCity.buildingsData[0]);

        // starts one work after the other; each must have a notification for its end
        CheckNotificationOfWork(AssembleCar());
        CheckNotificationOfWork(CleanItem());
        CheckNotificationOfWork(RepairItem());
        CheckNotificationOfWork(AppraiseItem());
        CheckNotificationOfWork(DismantleItem());
        CheckNotificationOfWork(OfferItemInPawnshop());

        // the player can't end these waiting times early
        CheckSeasonAndFleaMarket();
        CheckConstruction();
        CheckEnergy();
        CheckGreetingsOfFirstDays();
    }

    /// <summary>A work that takes some time.</summary>
    /// <param name="NotificationId">Identifies the notification for the end of the work among others of the same type.</param>
    /// <param name="EndEarly">Ends the work before its time.</param>
    sealed record StartedWork(LocalNotificationType NotificationType, string NotificationId, DateTime EndTime, Func<Task> EndEarly);

    /// <summary>Checks that a notification is scheduled for the end of a work, and that it is cancelled when the work ends early.</summary>
    void CheckNotificationOfWork(StartedWork work)
    {
        var dueTime = GetDueTime(work.NotificationType, work.NotificationId);
        Assert.True(dueTime == work.EndTime, $"{work.NotificationType} is due at {dueTime} instead of {work.EndTime}");

        WaitForTask(work.EndEarly());
        StepWorld(2);
        Assert.True(GetDueTime(work.NotificationType, work.NotificationId) is null, $"{work.NotificationType} isn't cancelled");
    }

    /// <summary>Gives the player enough money and materials for all works of this test.</summary>
    void GiveMoneyAndMaterials()
    {
        const int Gems = 100_000;

        // the game has the gems at once, and everything else with the response to its next request
        Player.playerWallet.Gems = Gems;
        var serverPlayer = ServerPlayer;
        serverPlayer.playerWallet.Gems = Gems;
        serverPlayer.playerWallet.Coins = 10_000_000;
        serverPlayer.playerWallet.materialsWallet.materialsData.ForEach(static material => material.value = 10_000);
        WaitForTask(SendAsStaff("save-full-game-state", GameJson.Serialize(serverPlayer)));
    }

    /// <summary>Switches off the rules by which the game drops notifications at night, and those that are too close to others.</summary>
    static void AllowNotificationsAtAllTimes()
    {
        var rules = GameData.Get<SettingsGlobalGameplayScriptable>().Data.localNotification;
        rules.cooldownHours = 0;
        rules.notificationTimeStart = TimeOnly.MinValue;
        rules.notificationTimeEnd = TimeOnly.MaxValue;
    }

    /// <summary>Lets the game schedule its notifications, which it does after each event that says that data has been loaded.</summary>
    static void ScheduleNotifications() => Send(new OnLoadedEndpoints([]));

    static void CheckSeasonAndFleaMarket()
    {
        ScheduleNotifications();

        // the next season starts when the current one ends
        var season = Vantor.CurrentSeason.AllSeasonsSettings.GetCurrentSeason(GameTimeController.GetServerCurrentTime())!;
        Assert.Equal(season.endDate, GetDueTime(START_SEASON_PASS, id: ""));

        // the flea market has its next offers after its next reset
        var fleaMarket = GameData.Get<RuntimeFleaMarketScriptable>().Data.playerFleaMarketData!;
        Assert.Equal(fleaMarket.nextResetAt, GetDueTime(FLEA_MARKET_NEW_OFFERS, fleaMarket.playerBuildingId));
    }

    /// <summary>Starts the assembly of a car in a free slot of the hall for cars.</summary>
    StartedWork AssembleCar()
    {
        var hall = RuntimeAssembleScriptable.GetHall(FrameType.VEHICLE);
        var hallId = hall.FindBuilding()!.playerBuildingId;
        var slotNumber = FindFreeSlot(hall.Data.slots!).slotNumber;
        AssertHallForBoatsHasSlot(slotNumber);

        WaitForTask(StartAssembly(hall, hallId, slotNumber));
        var endTime = hall.Data.slots!.Find(slot => slot.slotNumber == slotNumber)!.assembleEndTime!.Value;
        return new(ASSEMBLE_COMPLETED_CAR, NotificationId: $"{slotNumber}", endTime, EndEarly: PayToFinish);

        Task PayToFinish() =>
            ApplyHallResponse(hall, AssembleRequests.PostAssembleHurryUp(hallId, slotNumber, paysWithAd: false, adControlId: ""));
    }

    /// <summary>Makes sure that both halls have a slot with the same number. The test then fails if the halls also share a notification.</summary>
    static void AssertHallForBoatsHasSlot(int slotNumber) =>
        Assert.Contains(RuntimeAssembleScriptable.GetHall(FrameType.WATERCRAFT).Data.slots!, slot => slot.slotNumber == slotNumber);

    /// <summary>Puts a car frame into a slot of the assembly hall, buys all its parts, and starts the assembly.</summary>
    static async Task StartAssembly(RuntimeAssembleScriptable hall, string hallId, int slotNumber)
    {
        var frame = FindItem(static item => item.itemConfigId == "roadster_frame");
        await ApplyHallResponse(hall, AssembleRequests.PostAssembleAddFrame(hallId, frame.playerItemId, slotNumber));
        foreach (var part in frame.Definition.assemblyItemData!.parts)
            await ApplyHallResponse(hall,
                AssembleRequests.PostAssemblePurchasePart(hallId, part.itemConfigId, slotNumber, part.amount, adControlId: ""));
        await ApplyHallResponse(hall, AssembleRequests.PostAssembleStart(hallId, slotNumber));
    }

    static async Task ApplyHallResponse(RuntimeAssembleScriptable hall, Task<WebResult<ResponseGetAssembleInfo>> request) =>
        hall.ApplyServerRecord((await request).Result!.playerAssemble!);

    /// <summary>Starts to clean a dirty item in the laundry.</summary>
    StartedWork CleanItem()
    {
        var laundry = GameData.Get<RuntimeCleaningScriptable>().Data;
        var slot = FindFreeSlot(laundry.slots);
        var item = FindItem(static item => item.state == ItemState.DIRTY);
        WaitForTask(laundry.AddItem(slot.slotNumber, item.playerItemId));
        return new(CLEANING_ITEM_COMPLETED, NotificationId: $"{slot.slotNumber}", EndTime: slot.endTime!.Value,
            EndEarly: () => laundry.HurryUp(slot.slotNumber, paysWithGems: true, paysWithAd: false));
    }

    /// <summary>Starts to repair a broken item in the repair shop.</summary>
    StartedWork RepairItem()
    {
        var repairShop = GameData.Get<RuntimeRepairShopScriptable>().Data;
        var slot = FindFreeSlot(repairShop.slots);
        var item = FindItem(static item => item.state == ItemState.BROKEN);

        // the first of the repairs that the player can choose is free
        var freeRepair = GameData.Get<SettingsRepairShopScriptable>().Data.successRate[0];
        WaitForTask(repairShop.AddItem(slot.slotNumber, item.playerItemId, freeRepair));
        return new(REPAIR_SHOP_ITEM_COMPLETED, NotificationId: $"{slot.slotNumber}", EndTime: slot.endTime!.Value,
            EndEarly: () => repairShop.HurryUpItem(slot.slotNumber, paysWithGems: true, paysWithAd: false));
    }

    /// <summary>Starts to appraise an item in the college.</summary>
    StartedWork AppraiseItem()
    {
        var college = GameData.Get<RuntimeCollegeScriptable>().Data;
        var slot = FindFreeSlot(college.slots);
        var item = FindItem(static item => item is { state: ItemState.NORMAL, AppraisalStatus: AppraisalStatus.UNAPPRAISED });
        WaitForTask(college.AddItem(slot.slotNumber, item.playerItemId));
        return new(COLLEGE_ITEM_COMPLETED, NotificationId: $"{slot.slotNumber}", EndTime: slot.endTime!.Value,
            EndEarly: () => college.HurryUpItem(slot.slotNumber, paysWithGems: true, paysWithAd: false));
    }

    /// <summary>Starts to dismantle a broken item in a press of the scrapyard.</summary>
    StartedWork DismantleItem()
    {
        var scrapyard = GameData.Get<RuntimeDismantleScriptable>().Data;
        var scrapyardId = scrapyard.playerDismantle!.playerBuildingId;
        var slotNumber = FindFreeSlot(scrapyard.playerDismantle.itemDismantle!.slots).slotNumber;
        var item = FindItem(static item => item.state == ItemState.BROKEN);
        var request = DismantleRequests.PostDismantleAddItem(scrapyardId, DismantleTab.ITEM, item.playerItemId, slotNumber);
        WaitForTask(scrapyard.WaitAndStoreResponse(request));

        // all presses share one notification, which has no id; it is due when the last press has finished
        var lastEndTime = scrapyard.playerDismantle.itemDismantle!.slots.Max(static slot => slot.endTime)!.Value;
        return new(NotificationType: DISMANTLE_FULL_WALLET, NotificationId: "", EndTime: lastEndTime, EndEarly: PayToFinish);

        Task PayToFinish() => scrapyard.WaitAndStoreResponse(
            DismantleRequests.PostDismantleItemHurryUp(scrapyardId, paysWithAd: false, adControlId: "", slotNumber));
    }

    /// <summary>Puts an item into a free slot of the pawnshop, where it waits for a buyer.</summary>
    StartedWork OfferItemInPawnshop()
    {
        var pawnshop = GameData.Pawnshop;
        var pawnshopId = pawnshop.playerPawnshop!.playerBuildingId;
        var slotNumber = pawnshop.playerPawnshop.pawnshopSlots!.First(static slot => !slot.HasItem).slotNumber;
        var item = FindItem(static item => item.state == ItemState.NORMAL);
        WaitForTask(ApplyPawnshopResponse(
            PawnshopRequests.PostAddItemPawnshop(pawnshopId, slotNumber, item.playerItemId, TutorialStageType.None)));

        // the wait ends when the buyer comes, or early when the player takes the item back
        var slotWithItem = Array.Find(pawnshop.playerPawnshop.pawnshopSlots!, slot => slot.slotNumber == slotNumber)!;
        return new(PAWNSHOP_NEW_OFFER, NotificationId: $"{slotNumber}", EndTime: slotWithItem.offer!.endTime!.Value, EndEarly: TakeItemBack);

        Task TakeItemBack() =>
            ApplyPawnshopResponse(PawnshopRequests.PostRemoveItemPawnshop(pawnshopId, slotNumber, currencySubType: CurrencyType.SC));
    }

    static async Task ApplyPawnshopResponse<T>(Task<WebResult<T>> request) where T : GetPawnshopResponse =>
        GameData.Pawnshop.FillBuildingRuntimeData((await request).Result!.playerPawnshop);

    /// <summary>Builds a house. There must be a notification for the end of its construction.</summary>
    void CheckConstruction()
    {
        var freeLotId = Player.playerCity.lotsData.ConvertAll(static lot => lot.lotConfigId).Find(IsFree)!;
        BuildOnLot("001_renthouse_v_1", freeLotId);
        var house = Player.playerCity.buildingsData.Find(static building => building.cityBuildingStatus == BuildingStatus.BUILDING)!;
        Assert.Equal(house.endDateTime, GetDueTime(BULDING_COMPLETED, house.playerBuildingId));

        // the notification must disappear when the house is finished
        Clock.Advance(house.endDateTime!.Value - GameTimeController.GetServerCurrentTime());
        RunUntil(() => GetDueTime(BULDING_COMPLETED, house.playerBuildingId) is null);

        static bool IsFree(string lotId) => City.GetLotView(lotId) is not null && !Player.playerCity.CheckLotIsInUse(lotId);
    }

    /// <summary>Takes some of the player's energy. There must be a notification for the time at which the energy is full again.</summary>
    static void CheckEnergy()
    {
        // two points are missing; the first returns in 40 seconds, and the second after the usual interval
        var wallet = Player.playerWallet;
        var economy = GameData.EconomySettings;
        var firstPointTime = GameTimeController.GetServerCurrentTime().AddSeconds(40);
        var secondPointTime = firstPointTime.AddSeconds(economy.secondsToWinEnergy);
        wallet.energy = economy.GetEnergyLimits(Player.playerStatus.level) - 2;
        wallet.nextWinEnergy = firstPointTime;
        Send(new TriggerUpdateAllUpdatableValueEvent());
        Assert.Equal(secondPointTime, GetDueTime(ENERGY_FULL, id: ""));

        // gives the two points back, after which there must be no notification
        wallet.energy += 2;
        Send(new TriggerUpdateAllUpdatableValueEvent());
        Assert.Null(GetDueTime(ENERGY_FULL, id: ""));
    }

    /// <summary>Checks the greetings for new players, which must appear at 8 o'clock on each of the first ten days.</summary>
    void CheckGreetingsOfFirstDays()
    {
        var greetings = new EngagementLocalNotification();
        new SceneObject("greetings").AddExisting(greetings);
        greetings.UpdateNotification();

        // today is the first day, so the tenth is in nine days; its greeting must be the last one
        var tenthMorning = LocalNotificationFactory.LocalNow.Date.AddDays(9).AddHours(8);
        Assert.Equal(TimeZoneInfo.ConvertTimeToUtc(tenthMorning, World.Clock.LocalTimeZone), GetDueTime(MORNING_ENGAGEMENT, id: "D10"));
        Assert.Null(GetDueTime(MORNING_ENGAGEMENT, id: "D11"));
    }

    [Fact]
    public void Two_items_cleaned_close_together_cause_one_desktop_notification()
    {
        // only on Linux, the game uses a program that the test can replace
        if (!OperatingSystem.IsLinux())
            return;

        StartInCity();
        StringTables.Language = "de";
        var originalSearchPath = Environment.GetEnvironmentVariable("PATH");
        try
        {
            // the fake program writes the notification to a file instead of showing it
            var outputPath = AddFakeProgram("notify-send");
            var window = new HeadlessDevice { HasFocus = true };
            World.Window = window;
            var bellCount = 0;
            EventManager.Instance.AddListener<TriggerAudio>(sound => bellCount += IsBell(sound) ? 1 : 0);

            // no notification may appear while the game's window has the focus. It loses the focus shortly before both items are finished
            CleanItems(minutesUntilFinished: [40, 41]);
            SpendMinutes(38);
            window.HasFocus = false;
            SpendMinutes(7);

            // there must be one notification, one sound of the bell, and the title of the notification in that of the game's window
            var title = StringTables.Get(TextTables.LocalNotification, "cleaning_notification_title");
            AssertNotificationArguments(WaitForOutput(outputPath), title);
            Assert.Equal(1, bellCount);
            Assert.Equal($"{title} - Vantor", window.Title);
        }
        finally
        {
            Environment.SetEnvironmentVariable("PATH", originalSearchPath);
        }
    }

    /// <summary>Lets some minutes pass, in steps of 20 seconds.</summary>
    void SpendMinutes(int minutes)
    {
        for (var seconds = 0; seconds < minutes * 60; seconds += 20)
        {
            Clock.Advance(TimeSpan.FromSeconds(20));
            StepWorld(16);
        }
    }

    /// <summary>Checks that these are the arguments that the program notify-send expects: options, then the title and the text.</summary>
    static void AssertNotificationArguments(string[] arguments, string title)
    {
        Assert.Equal("--app-name=Vantor", arguments[0]);
        Assert.Equal("--", arguments[2]);
        Assert.Equal(title, arguments[3]);

        // the icon must be a PNG file, which begins with these bytes
        var iconPath = arguments[1]["--icon=".Length..];
        Assert.Equal([0x89, (byte)'P', (byte)'N', (byte)'G'], File.ReadAllBytes(iconPath)[..4]);
    }

    /// <summary>Puts items into machines of the laundry, and schedules the notifications for them.</summary>
    /// <param name="minutesUntilFinished">The waiting time for each item.</param>
    void CleanItems(int[] minutesUntilFinished)
    {
        // selects any building, because the game needs one for the requests
        GameData.SelectedBuilding.SetSelectedSaveBuilding(Player.playerCity.buildingsData[0]);
        var laundry = GameData.Get<RuntimeCleaningScriptable>().Data;
        foreach (var minutes in minutesUntilFinished)
        {
            var slot = FindFreeSlot(laundry.slots);
            var dirtyItem = FindItem(static item => item.state == ItemState.DIRTY);
            WaitForTask(laundry.AddItem(slot.slotNumber, dirtyItem.playerItemId));

            // replaces the usual cleaning time
            slot.endTime = GameTimeController.GetServerCurrentTime().AddMinutes(minutes);
        }

        ScheduleNotifications();
    }

    /// <summary>Replaces a desktop program, which the game starts, by a script that only writes the arguments of its start to a file.</summary>
    /// <returns>The path of this file, which contains one argument in each line.</returns>
    string AddFakeProgram(string programName)
    {
        var scriptFolder = Path.Combine(DataFolderPath, "programs");
        var scriptPath = Path.Combine(scriptFolder, programName);
        var argumentsPath = Path.Combine(DataFolderPath, "arguments");
        Directory.CreateDirectory(scriptFolder);

        // the script renames the file at the end, so that the test never reads an incomplete one
        File.WriteAllText(scriptPath, $"""
            #!/bin/sh
            printf '%s\n' "$@" > '{argumentsPath}.part'
            mv '{argumentsPath}.part' '{argumentsPath}'

            """);
        if (!OperatingSystem.IsWindows())
            File.SetUnixFileMode(scriptPath, UnixFileMode.UserRead | UnixFileMode.UserExecute);

        // the first folder of this list that contains a program with the name is used
        Environment.SetEnvironmentVariable("PATH", $"{scriptFolder}:{Environment.GetEnvironmentVariable("PATH")}");
        return argumentsPath;
    }

    /// <summary>Waits in real time until another program has written the file, and returns the lines.</summary>
    static string[] WaitForOutput(string path)
    {
        var stopwatch = System.Diagnostics.Stopwatch.StartNew();
        while (!File.Exists(path) && stopwatch.Elapsed.TotalSeconds < 20)
            Thread.Sleep(20);
        return File.ReadAllLines(path);
    }

    /// <summary>Returns true if this is the sound of a notification.</summary>
    static bool IsBell(TriggerAudio sound) => $"{sound.data.audioClip}" == $"{(SoundName)AudioList.PAWNSHOP_BELL}";

    [Fact]
    public void Accepting_notifications_enables_them_and_never_closes_a_later_popup()
    {
        StartInCity();

        // opens the popup that asks whether to turn on notifications
        NotificationPermission.SetNotificationsEnabled(false);
        Send(new TriggerPopupAskTurnOnNotifications(ignoreValidation: true));
        RunUntilPopupOpens(LocalNotificationController.POPUP_ASK_TURN_ON_NOTIFICATIONS);
        RunSeconds(1);

        // accepts, which must turn notifications on and ring their bell
        var hasBellRung = false;
        EventManager.Instance.AddListener<TriggerAudio>(sound => hasBellRung |= IsBell(sound));
        PressAccept();
        RunUntil(static () => !Pages.HasPopupOpen);
        Assert.True(NotificationPermission.AreNotificationsEnabled);
        Assert.True(hasBellRung);
        CheckLaterPopupStaysOpen();
    }

    /// <summary>
    /// After the player has accepted, the popup closes by itself when the bell has rung. This must not close the settings if the player has opened them
    /// meanwhile.
    /// </summary>
    void CheckLaterPopupStaysOpen()
    {
        NotificationPermission.SetNotificationsEnabled(false);
        Send(new TriggerOpenPopup(LocalNotificationController.POPUP_ASK_TURN_ON_NOTIFICATIONS));
        RunSeconds(1);
        PressAccept();

        // closes the popup before the bell has rung, and opens the settings
        Press(Key.Escape, stepsAfterwards: 10);
        Send(new TriggerOpenPopup(PopupSettings.PageName));
        RunSeconds(2);
        Assert.Equal(PopupSettings.PageName, Pages.GetCurrentPopup());
    }

    /// <summary>Presses the last button of the popup that asks for notifications, which turns them on.</summary>
    void PressAccept()
    {
        var buttons = World.Scenes.Find<PopupAskTurnOnNotifications>()!.Object.GetAllInBranch<ButtonUI>();
        Press(buttons.Last().button);
    }
}
