namespace Tests.Game.City;

/// <summary>Tests how the city collects income and changes buildings, with a single pawnshop. The tests answer the requests to the server themselves.</summary>
public class CitySystemsTests : WorldTest
{
    const string PawnshopId = "mine";

    readonly List<TriggerWebRequest> sentRequests = [];
    readonly DateTime now = new(2030, 5, 1, 12, 0, 0, DateTimeKind.Utc);
    readonly BuildingSaveData pawnshop;
    readonly BuildingView pawnshopView;

    /// <summary>Since when the pawnshop has earned income that the player hasn't collected yet.</summary>
    DateTime IncomeStart => now.AddMinutes(-7);

    /// <summary>The part of the player's coins that the server hasn't confirmed yet.</summary>
    static int UnconfirmedCoins => GameData.Wallet.tempSC;

    /// <summary>Whether the player has collected the pawnshop's income, and the server hasn't answered yet.</summary>
    bool IsCollecting => pawnshopView.doingPreCollect;

    TriggerWebRequest LastRequest => sentRequests[^1];

    public CitySystemsTests()
    {
        GameTimeController.SetServerCurrentTime(now);
        EventManager.Instance.AddListener<TriggerWebRequest>(sentRequests.Add);

        // these systems handle the events for collecting income and for upgrades
        var systems = new SceneObject("systems");
        systems.Add<CityCollectSystem>();
        systems.Add<CityUpgradeSystem>();

        // the player owns a pawnshop
        pawnshop = CreatePawnshop(level: 1, minorLevel: 0);
        GameData.Player.playerCity.buildingsData.Add(pawnshop);
        GameData.Get<DatabaseBuildingsScriptable>().LinkBuildingToSettings(pawnshop);

        // the pawnshop stands in the city
        pawnshopView = new SceneObject("pawnshop").Add<BuildingView>();
        pawnshopView.SetSaveBuilding(pawnshop.playerBuildingId);
        GameData.City.AddNewBuildingView(pawnshopView);
    }

    static void Send(GameEvent gameEvent) => EventManager.Instance.DispatchEvent(gameEvent);

    /// <summary>Creates a record of the pawnshop, with income that the player can collect.</summary>
    BuildingSaveData CreatePawnshop(int level, int minorLevel, DateTime? endDateTime = null) => new()
    {
        playerBuildingId = PawnshopId,
        buildingConfigId = "pawnshop_path",
        buildingType = BuildingType.PAWNSHOP,
        level = level,
        minorLevel = minorLevel,
        cityBuildingStatus = BuildingStatus.NORMAL,
        collectDataStartTime = IncomeStart,
        endDateTime = endDateTime,
    };

    /// <summary>Answers the last request successfully. The answer contains the new state of the pawnshop.</summary>
    void AnswerLastRequest(BuildingSaveData newPawnshop) => Answer(LastRequest, new ResponsePostCollectBuilding { buildingData = newPawnshop });

    void Answer<T>(TriggerWebRequest request, T response)
    {
        request.asyncReturn!(new(GameJson.Serialize(response), isSuccess: true, responseCode: 200, responseInfoMessage: ""));
        StepWorld();
    }

    void RefuseLastRequest()
    {
        LastRequest.asyncReturn!(new("""{"code":40000}""", isSuccess: false, responseCode: 409, responseInfoMessage: ""));
        StepWorld();
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Collected_income_is_added_at_once_and_removed_if_the_request_fails(bool isSuccess)
    {
        const int InitialCoins = 500, OtherUnconfirmedCoins = 20;
        GameData.Wallet.Coins = InitialCoins;
        GameData.Wallet.tempSC = OtherUnconfirmedCoins;
        var income = pawnshop.GetCurrentCollectValue()!.Value;

        // the income must be added before the server has answered
        pawnshopView.DoCollect();
        Assert.Equal(InitialCoins + income, GameData.Wallet.Coins);
        Assert.Equal(OtherUnconfirmedCoins + income, UnconfirmedCoins);
        Assert.True(IsCollecting);

        // if the server agrees, the pawnshop begins to earn the next income now
        var emptiedPawnshop = CreatePawnshop(level: 1, minorLevel: 0);
        emptiedPawnshop.collectDataStartTime = now;
        if (isSuccess)
            AnswerLastRequest(emptiedPawnshop);
        else
            RefuseLastRequest();
        Assert.Equal(OtherUnconfirmedCoins, UnconfirmedCoins);
        Assert.False(IsCollecting);

        // if the server refuses, the player must lose the income again, and the pawnshop must keep it
        var expectedCoins = isSuccess ? InitialCoins + income : InitialCoins;
        var expectedIncomeStart = isSuccess ? now : IncomeStart;
        Assert.Equal(expectedCoins, GameData.Wallet.Coins);
        Assert.Equal(expectedIncomeStart, GameData.Player.playerCity.buildingsData[0].collectDataStartTime);

        // a response about the income of the whole city must not confirm the other coins
        pawnshopView.SetResponseCollectBuilding(emptiedPawnshop, applyTemporary: false);
        Assert.Equal(OtherUnconfirmedCoins, UnconfirmedCoins);
    }

    [Fact]
    public void Collected_income_is_removed_if_the_server_does_not_respond()
    {
        // the game adds the income immediately, without waiting for the server's answer
        GameData.Wallet.Coins = 500;
        pawnshopView.DoCollect();

        // when it gives up the request, it must take the income away again
        LastRequest.onGivenUp!();
        StepWorld();
        Assert.Equal(500, GameData.Wallet.Coins);
        Assert.False(IsCollecting);
    }

    [Fact]
    public void Speeding_up_a_building_sends_one_request_even_if_its_page_closes()
    {
        // the pawnshop will be complete in five minutes
        AddConstructionSystem();
        pawnshop.endDateTime = now.AddMinutes(5);

        // the player selects it to speed it up; a double tap on the button must send only one request
        var city = GameData.City;
        city.SelectBuilding(pawnshopView);
        Send(new TriggerHurryUpBuildBuilding(watchedAd: false));
        Send(new TriggerHurryUpBuildBuilding(watchedAd: false));
        var request = Assert.Single(sentRequests);

        // the server's answer must complete the pawnshop, although it isn't selected any more
        city.DeselectBuilding();
        Answer(request, new ResponsePostHurryUpBuilding { playerBuildingId = PawnshopId, endDateTime = now });
        Assert.Equal(now, GameData.Player.playerCity.buildingsData[0].endDateTime);
        Assert.Equal(CityBuildingStatus.FREE, city.CityBuildingStatus);

        // without a selected building, no further request must be sent
        Send(new TriggerHurryUpBuildBuilding(watchedAd: false));
        Assert.Single(sentRequests);
    }

    /// <summary>Adds the system that handles the events for constructions and repairs.</summary>
    static void AddConstructionSystem() => new SceneObject("construction").Add<CityEditSystem>();

    [Fact]
    public void Construction_dust_stops_when_the_server_refuses_a_repair()
    {
        AddConstructionSystem();
        var dustFeedback = new ParticlesFeedback(pawnshopView.Object, BuildingFeedbackFactory.ConstructionDust);
        pawnshopView.startEditModelFeedbacks = pawnshopView.Object.AddFeedbackEffects(dustFeedback);

        // the dust must begin before the server has answered
        Send(new TriggerRepairBuilding(pawnshopView));
        var dust = pawnshopView.Object.GetInBranch<ParticleEffect>()!;
        Assert.True(dust.IsPlaying);

        RefuseLastRequest();
        Assert.False(dust.IsPlaying);
    }

    [Fact]
    public void Minor_upgrade_request_contains_the_target_level()
    {
        CostData[] paidCosts = [];
        EventManager.Instance.AddListener<TriggerDebitEvent>(debit => paidCosts = debit.costsData);

        // the pawnshop has the minor level 1, and the player buys three more
        pawnshop.minorLevel = 1;
        GameData.UpgradingBuilding.SetSelectedSaveBuilding(pawnshop);
        Send(new TriggerUpgradeMinorBuilding(minorIncreased: 3));
        Assert.Contains("\"targetLevel\":4", LastRequest.jsonBody);

        // when the server has agreed, the player must have paid for three levels
        AnswerLastRequest(CreatePawnshop(level: 1, minorLevel: 4));
        var priceOfOneLevel = pawnshop.GetBuildingData()!.minorLevel!.costData[0].price;
        Assert.Equal(3 * priceOfOneLevel, Assert.Single(paidCosts).price);
        Assert.Equal(4, GameData.Player.playerCity.buildingsData[0].minorLevel);
    }

    [Fact]
    public void Completing_an_upgrade_without_an_animation_clears_its_end_time()
    {
        // the time of the upgrade is over, and the game completes it without an animation
        pawnshop.endDateTime = now.AddSeconds(-1);
        GameData.UpgradingBuilding.SetSelectedSaveBuilding(pawnshop, upgradeWithoutFeedback: true);
        Send(new TriggerUpgradeCompleteBuilding());

        // the server answers that the pawnshop has the next level now
        AnswerLastRequest(CreatePawnshop(level: 2, minorLevel: 0, endDateTime: null));
        Assert.Equal(2, pawnshopView.GetBuildingLevel());
        Assert.Null(pawnshopView.GetEndDateTime());
    }

    [Fact]
    public void Completing_an_upgrade_closes_the_popup_of_an_earlier_upgrade()
    {
        new SceneObject("pages").Add<PagesController>();
        Send(new TriggerOpenPopup(CityPages.UpgradeCompleted));
        GameData.UpgradingBuilding.SetSelectedSaveBuilding(pawnshop);
        Send(new TriggerUpgradeCompleteBuilding());
        Assert.False(GameData.Pages.HasPopupOpen);
    }

    [Fact]
    public void Instant_upgrade_is_completed_without_a_second_request()
    {
        // the server's answer contains no end time, because this upgrade takes no time
        GameData.UpgradingBuilding.SetSelectedSaveBuilding(pawnshop, upgradeWithoutFeedback: true);
        Send(new TriggerUpgradeBuilding(boughtHc: false, boughtHcValue: 0));
        AnswerLastRequest(CreatePawnshop(level: 2, minorLevel: 0, endDateTime: null));

        // this tells the upgrade page to complete the upgrade when the player leaves it
        Assert.True(GameData.UpgradingBuilding.forceUpgrade);

        // two attempts to complete the upgrade must complete it once, and send no second request
        var completionCount = 0;
        EventManager.Instance.AddListener<OnUpgradeCompleteBuilding>(_ => completionCount++);
        Send(new TriggerUpgradeCompleteBuilding());
        Send(new TriggerUpgradeCompleteBuilding());
        Assert.Single(sentRequests);
        Assert.Equal(1, completionCount);
    }
}
