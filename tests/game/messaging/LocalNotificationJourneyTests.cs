using Tests.Game.City;
using Vantor.Assemble;
using static Vantor.LocalNotificationType;

namespace Tests.Game.Messaging;

/// <summary>Tests that each waiting time in the game schedules a notification for its end.</summary>
public sealed class LocalNotificationJourneyTests() : CityGameTest(SamplePlayerProgress.Middle)
{
    static readonly DateTime notScheduled = default;

    /// <summary>Returns when a notification is due, in the server's time, or a default date if it isn't scheduled.</summary>
    static DateTime GetDueTime(LocalNotificationType type, string id) =>
        DataContainers.Get<RuntimeLocalNotificationScriptable>().Data.GetLocalNotification(type, id)?.localNotificationSettings.fireTime is { } time
            ? TimeZoneInfo.ConvertTimeToUtc(time, World.Current.Clock.LocalTimeZone) : notScheduled;

    static RuntimeItemData FindItem(Predicate<RuntimeItemData> condition) => Player.playerInventory.itemsData.Find(condition)!;

    static T FindFreeSlot<T>(List<T> slots) where T : RentableSlotData => slots.Find(static slot => slot.IsFree)!;

    [Fact]
    public void Notification_is_scheduled_for_each_waiting_time_and_cancelled_with_it()
    {
        StartGame();
        WaitForCityAndClosePopups();
        Player.playerWallet.hc = 100_000;
        var state = ServerPlayer;
        (state.playerWallet.hc, state.playerWallet.sc) = (100_000, 10_000_000);
        state.playerWallet.materialsWallet.materialsData.ForEach(static material => material.value = 10_000);
        WaitForTask(SendAsStaff("save-full-game-state", GameJson.Serialize(state)));
        var rules = DataContainers.Get<SettingsGlobalGameplayScriptable>().Data.localNotification;
        (rules.cooldownHours, rules.notificationTimeStart, rules.notificationTimeEnd) = (0, TimeOnly.MinValue, TimeOnly.MaxValue);

        // selects any building, because the game needs one for the following requests
        DataContainers.Get<RuntimeSelectedSaveBuildingScriptable>().Data.SetSelectedSaveBuilding(Player.playerCity.buildingsData[0]);

        // reports that all data is loaded, which schedules the notifications that don't depend on an action
        Send(new OnLoadedEndpoints([]));
        Assert.Equal(Vantor.CurrentSeason.AllSeasonsSettings.GetCurrentSeason(GameTimeController.GetServerCurrentTime())!.endDate,
            GetDueTime(START_SEASON_PASS, ""));
        var market = DataContainers.Get<RuntimeFleaMarketScriptable>().Data.playerFleaMarketData!;
        Assert.Equal(market.nextResetAt, GetDueTime(FLEA_MARKET_NEW_OFFERS, market.playerBuildingId));

        // uses a slot number that two assembly halls have; their notifications must not be mixed up
        var hall = RuntimeAssembleScriptable.GetHall(FrameType.VEHICLE);
        var (hallId, bay) = (hall.FindBuilding()!.playerBuildingId, FindFreeSlot(hall.Data.slots!).slotNumber);
        Assert.Contains(RuntimeAssembleScriptable.GetHall(FrameType.WATERCRAFT).Data.slots!, slot => slot.slotNumber == bay);
        WaitForTask(AssembleCar(hall, hallId, bay));
        AssertScheduledAndCancelled(ASSEMBLE_COMPLETED_CAR, $"{bay}", hall.Data.slots!.Find(slot => slot.slotNumber == bay)!.assembleEndTime,
            ApplyHallResponse(hall, AssembleRequests.PostAssembleHurryUp(hallId, bay, false, "")));

        var laundry = DataContainers.Get<RuntimeCleaningScriptable>().Data;
        var machine = FindFreeSlot(laundry.slots);
        WaitForTask(laundry.AddItem(machine.slotNumber, FindItem(static item => item.state == ItemState.DIRTY).playerItemId));
        AssertScheduledAndCancelled(CLEANING_ITEM_COMPLETED, $"{machine.slotNumber}", machine.endTime, laundry.HurryUp(machine.slotNumber, true, false));

        var shop = DataContainers.Get<RuntimeRepairShopScriptable>().Data;
        var bench = FindFreeSlot(shop.slots);
        WaitForTask(shop.AddItem(bench.slotNumber, FindItem(static item => item.state == ItemState.BROKEN).playerItemId,
            DataContainers.Get<SettingsRepairShopScriptable>().Data.successRate[0]));
        AssertScheduledAndCancelled(REPAIR_SHOP_ITEM_COMPLETED, $"{bench.slotNumber}", bench.endTime, shop.HurryUpItem(bench.slotNumber, true, false));

        var college = DataContainers.Get<RuntimeCollegeScriptable>().Data;
        var desk = FindFreeSlot(college.slots);
        WaitForTask(college.AddItem(desk.slotNumber,
            FindItem(static item => item is { state: ItemState.NORMAL, AppraisalStatus: AppraisalStatus.UNAPPRAISED }).playerItemId));
        AssertScheduledAndCancelled(COLLEGE_ITEM_COMPLETED, $"{desk.slotNumber}", desk.endTime, college.HurryUpItem(desk.slotNumber, true, false));

        var yard = DataContainers.Get<RuntimeDismantleScriptable>().Data;
        var (press, scrap) = (FindFreeSlot(yard.playerDismantle!.itemDismantle!.slots).slotNumber, FindItem(static item => item.state == ItemState.BROKEN));
        WaitForTask(
            yard.SendRequest(DismantleRequests.PostDismantleAddItem(yard.playerDismantle.playerBuildingId, DismantleTab.ITEM, scrap.playerItemId, press)));
        AssertScheduledAndCancelled(DISMANTLE_FULL_WALLET, "", yard.playerDismantle.itemDismantle!.slots.Max(static slot => slot.endTime),
            yard.SendRequest(DismantleRequests.PostDismantleItemHurryUp(yard.playerDismantle.playerBuildingId, false, "", press)));

        var pawnshop = DataContainers.Get<RuntimePawnshopScriptable>().Data;
        var (shopId, slotNumber) = (pawnshop.playerPawnshop!.playerBuildingId,
            pawnshop.playerPawnshop.pawnshopSlots!.First(static slot => !slot.HasItem).slotNumber);
        WaitForTask(ApplyPawnshopResponse(PawnshopRequests.PostAddItemPawnshop(shopId, slotNumber,
            FindItem(static item => item.state == ItemState.NORMAL).playerItemId, TutorialStageType.None)));
        AssertScheduledAndCancelled(PAWNSHOP_NEW_OFFER, $"{slotNumber}",
            Array.Find(pawnshop.playerPawnshop.pawnshopSlots!, slot => slot.slotNumber == slotNumber)!.offer!.endTime,
            ApplyPawnshopResponse(PawnshopRequests.PostRemoveItemPawnshop(shopId, slotNumber, CurrencyType.SC)));

        BuildOnLot("001_renthouse_v_1", Player.playerCity.lotsData
            .Find(static lot => City.GetLotView(lot.lotConfigId) is not null && !Player.playerCity.CheckLotIsInUse(lot.lotConfigId))!.lotConfigId);
        var house = Player.playerCity.buildingsData.Find(static building => building.cityBuildingStatus == BuildingStatus.BUILDING)!;
        Assert.Equal(house.endDateTime, GetDueTime(BULDING_COMPLETED, house.playerBuildingId));
        Clock.Advance(house.endDateTime!.Value - GameTimeController.GetServerCurrentTime());
        RunUntil(() => GetDueTime(BULDING_COMPLETED, house.playerBuildingId) == notScheduled);

        // takes two points of energy, as an auction does
        var wallet = Player.playerWallet;
        var economy = DataContainers.Get<SettingsEconomyConfigScriptable>().Data;
        wallet.energy = economy.GetEnergyLimits(Player.playerStatus.level) - 2;
        wallet.nextWinEnergy = GameTimeController.GetServerCurrentTime().AddSeconds(40);
        Send(new TriggerUpdateAllUpdatableValueEvent());
        Assert.Equal(wallet.nextWinEnergy.Value.AddSeconds(economy.secondsToWinEnergy), GetDueTime(ENERGY_FULL, ""));
        wallet.energy += 2;
        Send(new TriggerUpdateAllUpdatableValueEvent());
        Assert.Equal(notScheduled, GetDueTime(ENERGY_FULL, ""));

        // schedules greetings for new players, which must appear on each of the first ten mornings
        var greeting = new EngagementLocalNotification();
        new SceneObject("greeting").AddExisting(greeting);
        greeting.UpdateNotification();
        Assert.Equal((LocalNotificationFactory.LocalNow.Date.AddDays(9).AddHours(8), notScheduled),
            (TimeZoneInfo.ConvertTimeFromUtc(GetDueTime(MORNING_ENGAGEMENT, "D10"), World.Clock.LocalTimeZone), GetDueTime(MORNING_ENGAGEMENT, "D11")));
    }

    /// <summary>Creates a program with the name of a desktop program, which writes its arguments to a file. Returns the path of that file.</summary>
    [System.Runtime.Versioning.UnsupportedOSPlatform("windows")]
    string AddFakeProgram(string programName)
    {
        var (script, outputPath) = (Path.Combine(DataFolderPath, "programs", programName), Path.Combine(DataFolderPath, "heard"));
        Directory.CreateDirectory(Path.GetDirectoryName(script)!);
        File.WriteAllText(script, $"#!/bin/sh\nprintf '%s\\n' \"$@\" > '{outputPath}.part'\nmv '{outputPath}.part' '{outputPath}'\n");
        if (!OperatingSystem.IsWindows())
            File.SetUnixFileMode(script, UnixFileMode.UserRead | UnixFileMode.UserExecute);
        Environment.SetEnvironmentVariable("PATH", $"{Path.GetDirectoryName(script)}:{Environment.GetEnvironmentVariable("PATH")}");
        return outputPath;
    }

    [Fact]
    public void Two_items_cleaned_close_together_cause_one_desktop_notification()
    {
        if (!OperatingSystem.IsLinux())
            return;
        StartInCity();
        StringTables.Language = "de";
        var path = Environment.GetEnvironmentVariable("PATH");
        try
        {
            var (outputPath, window, rings) = (AddFakeProgram("notify-send"), new HeadlessDevice { HasFocus = true }, 0);
            World.Window = window;
            EventManager.Instance.AddListener<TriggerAudio>(sound => rings += $"{sound.data.audioClip}" == $"{(SoundName)AudioList.PAWNSHOP_BELL}" ? 1 : 0);
            DataContainers.Get<RuntimeSelectedSaveBuildingScriptable>().Data.SetSelectedSaveBuilding(Player.playerCity.buildingsData[0]);
            var laundry = DataContainers.Get<RuntimeCleaningScriptable>().Data;
            foreach (var minutes in (int[])[40, 41])
            {
                var machine = FindFreeSlot(laundry.slots);
                WaitForTask(laundry.AddItem(machine.slotNumber, FindItem(static item => item.state == ItemState.DIRTY).playerItemId));
                machine.endTime = GameTimeController.GetServerCurrentTime().AddMinutes(minutes);
            }
            Send(new OnLoadedEndpoints([]));
            for (var seconds = 0; seconds < 45 * 60; seconds += 20)
            {
                // keeps the focus on the game's window for the first 38 minutes, in which no notification may appear
                window.HasFocus = seconds < 38 * 60;
                Clock.Advance(TimeSpan.FromSeconds(20));
                StepWorld(16);
            }
            var wait = System.Diagnostics.Stopwatch.StartNew();
            while (!File.Exists(outputPath) && wait.Elapsed.TotalSeconds < 20)
                Thread.Sleep(20);
            var arguments = File.ReadAllLines(outputPath);
            Assert.Equal(("--app-name=Vantor", "--", StringTables.Get(TextTables.LocalNotification, "cleaning_notification_title")),
                (arguments[0], arguments[2], arguments[3]));
            Assert.Equal([0x89, (byte)'P', (byte)'N', (byte)'G'], File.ReadAllBytes(arguments[1]["--icon=".Length..])[..4]);
            Assert.Equal((1, $"{arguments[3]} - Vantor"), (rings, window.Title));
        }
        finally
        {
            Environment.SetEnvironmentVariable("PATH", path);
        }
    }

    static async Task ApplyHallResponse(RuntimeAssembleScriptable hall, Task<WebResult<ResponseGetAssembleInfo>> request) =>
        hall.ApplyServerRecord((await request).Result!.playerAssemble!);

    /// <summary>Builds a car from new parts in a slot of the assembly hall.</summary>
    static async Task AssembleCar(RuntimeAssembleScriptable hall, string hallId, int slotNumber)
    {
        var frame = FindItem(static item => item.itemConfigId == "roadster_frame");
        await ApplyHallResponse(hall, AssembleRequests.PostAssembleAddFrame(hallId, frame.playerItemId, slotNumber));
        foreach (var part in frame.Definition.assemblyItemData!.parts)
            await ApplyHallResponse(hall, AssembleRequests.PostAssemblePurchasePart(hallId, part.itemConfigId, slotNumber, part.amount, ""));
        await ApplyHallResponse(hall, AssembleRequests.PostAssembleStart(hallId, slotNumber));
    }

    static async Task ApplyPawnshopResponse<T>(Task<WebResult<T>> request) where T : GetPawnshopResponse =>
        DataContainers.Get<RuntimePawnshopScriptable>().Data.FillBuildingRuntimeData((await request).Result!.playerPawnshop);

    [Fact]
    public void Accepting_notifications_enables_them_and_never_closes_a_later_popup()
    {
        StartInCity();
        NotificationPermission.SetNotificationsEnabled(false);
        Send(new TriggerPopupAskTurnOnNotifications(ignoreValidation: true));
        RunUntil(static () => Pages.GetCurrentPopup() == LocalNotificationController.POPUP_ASK_TURN_ON_NOTIFICATIONS);
        RunSteps(60);
        var sounds = new List<string>();
        EventManager.Instance.AddListener<TriggerAudio>(sound => sounds.Add($"{sound.data.audioClip}"));
        Press(World.Scenes.Find<PopupAskTurnOnNotifications>()!.Object.GetAllInBranch<ButtonUI>().Last().button);
        RunUntil(static () => !Pages.HasPopupOpen);
        Assert.True(NotificationPermission.AreNotificationsEnabled);
        Assert.Contains($"{(SoundName)AudioList.PAWNSHOP_BELL}", sounds);

        // closes the popup while the bell still rings
        NotificationPermission.SetNotificationsEnabled(false);
        Send(new TriggerOpenPopup(LocalNotificationController.POPUP_ASK_TURN_ON_NOTIFICATIONS));
        RunSteps(60);
        Press(World.Scenes.Find<PopupAskTurnOnNotifications>()!.Object.GetAllInBranch<ButtonUI>().Last().button);
        Press(Key.Escape, stepsAfterwards: 10);
        Send(new TriggerOpenPopup(PopupSettings.PageName));
        RunSteps(120);
        Assert.Equal(PopupSettings.PageName, Pages.GetCurrentPopup());
    }

    void AssertScheduledAndCancelled(LocalNotificationType type, string id, DateTime? expectedTime, Task cancelAction)
    {
        Assert.Equal((type, expectedTime), (type, GetDueTime(type, id)));
        WaitForTask(cancelAction);
        StepWorld(2);
        Assert.Equal((type, notScheduled), (type, GetDueTime(type, id)));
    }
}
