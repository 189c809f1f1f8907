namespace Tests.Game.City;

public class CitySystemsTests : WorldTest
{
    readonly List<TriggerWebRequest> sentRequests = [];
    readonly DateTime now = new(2030, 5, 1, 12, 0, 0, DateTimeKind.Utc);
    readonly BuildingSaveData pawnshop;
    readonly BuildingView pawnshopView;

    public CitySystemsTests()
    {
        GameTimeController.SetServerCurrentTime(now);
        EventManager.Instance.AddListener<TriggerWebRequest>(sentRequests.Add);
        var systems = new SceneObject("systems");
        systems.Add<CityCollectSystem>();
        systems.Add<CityUpgradeSystem>();

        pawnshop = CreateBuildingRecord(level: 1, minorLevel: 0);
        GameData.Player.playerCity.buildingsData.Add(pawnshop);
        GameData.Get<DatabaseBuildingsScriptable>().LinkBuildingToSettings(pawnshop);

        pawnshopView = new SceneObject("pawnshop").Add<BuildingView>();
        pawnshopView.SetSaveBuilding(pawnshop.playerBuildingId);
        GameData.City.AddNewBuildingView(pawnshopView);
    }

    /// <summary>Creates a record of the pawnshop, which has produced income for seven minutes.</summary>
    BuildingSaveData CreateBuildingRecord(int level, int minorLevel, DateTime? endDateTime = null) => new()
    {
        playerBuildingId = "mine",
        buildingConfigId = "pawnshop_path",
        buildingType = BuildingType.PAWNSHOP,
        level = level,
        minorLevel = minorLevel,
        cityBuildingStatus = BuildingStatus.NORMAL,
        collectDataStartTime = now.AddMinutes(-7),
        endDateTime = endDateTime,
    };

    /// <summary>Answers the last request with the new state of the pawnshop, as the server does.</summary>
    void AnswerLastRequest(BuildingSaveData building)
    {
        var json = GameJson.Serialize(new ResponsePostCollectBuilding { buildingData = building });
        sentRequests[^1].asyncReturn!(new(json, isSuccess: true, responseCode: 200, responseInfoMessage: ""));
        StepWorld();
    }

    void RefuseLastRequest()
    {
        sentRequests[^1].asyncReturn!(new("""{"code":40000}""", isSuccess: false, responseCode: 409, responseInfoMessage: ""));
        StepWorld();
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Collected_income_is_added_at_once_and_removed_if_the_request_fails(bool isSuccess)
    {
        // 20 of the player's 500 coins are not yet confirmed by the server
        var income = pawnshop.GetCurrentCollectValue()!.Value;
        GameData.Wallet.Coins = 500;
        GameData.Wallet.tempSC = 20;

        // the income must be added before the server has answered
        pawnshopView.DoCollect();
        Assert.Equal(500 + income, GameData.Wallet.Coins);
        Assert.Equal(20 + income, GameData.Wallet.tempSC);
        Assert.True(pawnshopView.doingPreCollect);

        // in the response, the time of the next income begins now
        var collected = CreateBuildingRecord(level: 1, minorLevel: 0);
        collected.collectDataStartTime = now;
        if (isSuccess)
            AnswerLastRequest(collected);
        else
            RefuseLastRequest();

        // a refusal must take the income away again, and leave it at the building
        Assert.Equal(isSuccess ? 500 + income : 500, GameData.Wallet.Coins);
        Assert.Equal(20, GameData.Wallet.tempSC);
        Assert.False(pawnshopView.doingPreCollect);
        Assert.Equal(isSuccess ? now : now.AddMinutes(-7), GameData.Player.playerCity.buildingsData[0].collectDataStartTime);

        // applies a response without new coins, as for a building whose income was collected with that of the whole city
        pawnshopView.SetResponseCollectBuilding(collected, applyTemporary: false);
        Assert.Equal(20, GameData.Wallet.tempSC);
    }

    [Fact]
    public void Collected_income_is_removed_if_the_server_does_not_respond()
    {
        GameData.Wallet.Coins = 500;
        pawnshopView.DoCollect();
        sentRequests[^1].onGivenUp!();
        StepWorld();
        Assert.Equal(500, GameData.Wallet.Coins);
        Assert.False(pawnshopView.doingPreCollect);
    }

    [Fact]
    public void Speeding_up_a_building_sends_one_request_even_if_its_page_closes()
    {
        new SceneObject("edit").Add<CityEditSystem>();
        pawnshop.endDateTime = now.AddMinutes(5);
        var city = GameData.City;
        city.SelectBuilding(pawnshopView);

        // a double tap must send only one request
        EventManager.Instance.DispatchEvent(new TriggerHurryUpBuildBuilding(watchedAd: false));
        EventManager.Instance.DispatchEvent(new TriggerHurryUpBuildBuilding(watchedAd: false));
        var request = Assert.Single(sentRequests);

        // the response must reach the building, although it is no longer selected
        city.DeselectBuilding();
        var response = new ResponsePostHurryUpBuilding { playerBuildingId = "mine", endDateTime = now };
        request.asyncReturn!(new(GameJson.Serialize(response), isSuccess: true, responseCode: 200, responseInfoMessage: ""));
        StepWorld();
        Assert.Equal(now, GameData.Player.playerCity.buildingsData[0].endDateTime);
        Assert.Equal(CityBuildingStatus.FREE, city.CityBuildingStatus);

        // without a selected building, nothing must be sent
        EventManager.Instance.DispatchEvent(new TriggerHurryUpBuildBuilding(watchedAd: false));
        Assert.Single(sentRequests);
    }

    [Fact]
    public void Construction_dust_stops_when_the_server_refuses_a_repair()
    {
        new SceneObject("edit").Add<CityEditSystem>();
        pawnshopView.startEditModelFeedbacks = pawnshopView.Object
            .AddFeedbackEffects(new ParticlesFeedback(pawnshopView.Object, BuildingFeedbackFactory.ConstructionDust));
        EventManager.Instance.DispatchEvent(new TriggerRepairBuilding(pawnshopView));
        var dust = pawnshopView.Object.GetInBranch<ParticleEffect>()!;
        Assert.True(dust.IsPlaying);

        RefuseLastRequest();
        Assert.False(dust.IsPlaying);
    }

    [Fact]
    public void Minor_upgrade_request_contains_the_target_level()
    {
        pawnshop.minorLevel = 1;
        GameData.UpgradingBuilding.SetSelectedSaveBuilding(pawnshop);
        CostData[] paidCosts = [];
        EventManager.Instance.AddListener<TriggerDebitEvent>(debit => paidCosts = debit.costsData);

        // buys three more minor levels, which leads from minor level 1 to 4
        EventManager.Instance.DispatchEvent(new TriggerUpgradeMinorBuilding(3));
        Assert.Contains("\"targetLevel\":4", sentRequests[^1].jsonBody);

        // the player must have paid for three levels
        AnswerLastRequest(CreateBuildingRecord(level: 1, minorLevel: 4));
        var priceOfOneLevel = pawnshop.GetBuildingData()!.minorLevel!.costData[0].price;
        Assert.Equal(3 * priceOfOneLevel, Assert.Single(paidCosts).price);
        Assert.Equal(4, GameData.Player.playerCity.buildingsData[0].minorLevel);
    }

    [Fact]
    public void Completing_an_upgrade_without_an_animation_clears_its_end_time()
    {
        pawnshop.endDateTime = now.AddSeconds(-1);
        GameData.UpgradingBuilding.SetSelectedSaveBuilding(pawnshop, upgradeWithoutFeedback: true);
        EventManager.Instance.DispatchEvent(new TriggerUpgradeCompleteBuilding());
        AnswerLastRequest(CreateBuildingRecord(level: 2, minorLevel: 0));
        Assert.Equal(2, pawnshopView.GetBuildingLevel());
        Assert.Null(pawnshopView.GetEndDateTime());
    }

    [Fact]
    public void Completing_an_upgrade_closes_the_popup_of_an_earlier_upgrade()
    {
        new SceneObject("pages").Add<PagesController>();
        EventManager.Instance.DispatchEvent(new TriggerOpenPopup(CityPages.UpgradeCompleted));
        GameData.UpgradingBuilding.SetSelectedSaveBuilding(pawnshop);
        EventManager.Instance.DispatchEvent(new TriggerUpgradeCompleteBuilding());
        Assert.False(GameData.Pages.HasPopupOpen);
    }

    [Fact]
    public void Instant_upgrade_is_completed_without_a_second_request()
    {
        var upgrading = GameData.UpgradingBuilding;
        upgrading.SetSelectedSaveBuilding(pawnshop, upgradeWithoutFeedback: true);
        EventManager.Instance.DispatchEvent(new TriggerUpgradeBuilding(boughtHc: false, boughtHcValue: 0));
        AnswerLastRequest(CreateBuildingRecord(level: 2, minorLevel: 0));

        // this upgrade takes no time, so it must be completed when the player leaves the building's page
        Assert.True(upgrading.forceUpgrade);

        // completing it twice must have an effect only once
        var completionCount = 0;
        EventManager.Instance.AddListener<OnUpgradeCompleteBuilding>(_ => completionCount++);
        EventManager.Instance.DispatchEvent(new TriggerUpgradeCompleteBuilding());
        EventManager.Instance.DispatchEvent(new TriggerUpgradeCompleteBuilding());
        Assert.Single(sentRequests);
        Assert.Equal(1, completionCount);
    }
}
