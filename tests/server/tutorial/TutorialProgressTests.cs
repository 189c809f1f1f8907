using Microsoft.AspNetCore.Http;
using static Vantor.EndpointType;

namespace Tests.Server;

public sealed class TutorialProgressTests : OperationsTest
{
    const string LotId = "26_lot", CottagePath = "rent_house_cottage_path";

    readonly ApiOperationRunner operationRunner;

    public TutorialProgressTests()
    {
        operationRunner = new ApiOperationRunner(database, new NewPlayerFactory(settings, hasTutorial: true),
            new EnergyRefillMiddleware(settings), new LevelRewardMiddleware(settings), 1);
        var families = EndpointPipeline.CreateEndpoints(settings);
        operationRunner.Endpoints = families;
    }

    T RunOperation<T>(EndpointType endpoint, object body, string freeChargeKind = "") where T : class =>
        RunOperation<T>(endpoint, body, new HeaderDictionary { ["ftuefree"] = freeChargeKind });

    T RunOperation<T>(EndpointType endpoint, object body, HeaderDictionary headers) where T : class
    {
        var reply = operationRunner.RunOperation("eve", "", operationsByPath[((OperationPath)endpoint).UrlPath],
            new ApiRequest(headers, Encoding.UTF8.GetBytes(GameJson.Serialize(body)), Now));
        return JsonSerializer.Deserialize<T>(reply.Json, GameJson.Options)!;
    }

    T ChangePlayer<T>(Func<Player, T> change)
    {
        T result = default!;
        operationRunner.RunOperation("eve", "", new ApiOperation(HTTPVerb.POST, "change", (player, _) =>
        {
            result = change(player);
            return new GameResponseBase();
        }), new ApiRequest(new HeaderDictionary(), [], Now));
        return result;
    }

    bool[] HaveCompleted(params TutorialStageType[] tutorials) =>
        ChangePlayer(player => Array.ConvertAll(tutorials, player.Get<PlayerTutorialData>().CheckTutorialHasCompleted));

    [Fact]
    public void Tutorials_of_reached_levels_count_as_completed_for_older_accounts()
    {
        ChangePlayer(static player =>
        {
            player.Status.level = 5;
            player.Set(new PlayerTutorialData());
            return player.Get<NewPlayerFactory.AccountRecord>().hasLessons = false;
        });
        Assert.Equal([true, true, true, true, false, false],
            HaveCompleted(TutorialStageType.FirstAuction, TutorialStageType.Mission, TutorialStageType.Building,
                TutorialStageType.College, TutorialStageType.Gallery, TutorialStageType.League01));
        // raises the player's level, after which the tutorials of later levels must still be open
        ChangePlayer(static player => player.Status.level = 6);
        Assert.Equal([false], HaveCompleted(TutorialStageType.Gallery));
    }

    [Fact]
    public void Constructing_a_building_ends_its_tutorial_and_is_free_only_once()
    {
        ChangePlayer(static player => player.Status.level = 10);
        Assert.Equal([false], HaveCompleted(TutorialStageType.Building));
        var price = settings.Get<DatabaseBuildingsScriptable>().GetBuildingPathById(CottagePath)!.Data.GetFirstLevel()!.Data.initialCost
            .Sum(static cost => cost.price);
        Assert.True(price > 0);
        var coins = Coins();
        RunOperation<ResponsePostCreateBuilding>(PostPurchaseBuilding, new { buildingConfigId = CottagePath, lotConfigId = LotId }, "CollegeHurryUp");
        Assert.Equal(coins -= price, Coins());
        Assert.Equal([true], HaveCompleted(TutorialStageType.Building));

        ChangePlayer(static player => player.Get<PlayerTutorialData>().tutorialStages
            .RemoveAll(static tutorial => tutorial.tutorialStage == TutorialStageType.Building));
        var response = RunOperation<ResponsePostCreateBuilding>(PostPurchaseBuilding,
            new { buildingConfigId = CottagePath, lotConfigId = "27_lot" }, "BuildingFree");
        Assert.Equal(coins, Coins());
        Assert.Contains("PlayerTutorialData", response.records!.Keys);

        ChangePlayer(static player => player.Get<PlayerTutorialData>().tutorialStages
            .RemoveAll(static tutorial => tutorial.tutorialStage == TutorialStageType.Building));
        RunOperation<ResponsePostCreateBuilding>(PostPurchaseBuilding, new { buildingConfigId = CottagePath, lotConfigId = "28_lot" }, "BuildingFree");
        Assert.Equal(coins - price, Coins());

        int Coins() => ChangePlayer(static player => player.Wallet.sc);
    }

    [Fact]
    public void First_house_is_still_free_after_a_decoration_was_bought()
    {
        RunOperation<ResponsePostCreateBuilding>(PostPurchaseBuilding, new { buildingConfigId = "decoration_flowers_path", lotConfigId = LotId });
        var coins = ChangePlayer(static player => player.Wallet.sc);
        RunOperation<ResponsePostCreateBuilding>(PostPurchaseBuilding, new { buildingConfigId = CottagePath, lotConfigId = "27_lot" }, "BuildingFree");
        Assert.Equal((coins, 2), ChangePlayer(static player => (player.Wallet.sc,
            player.City.buildingsData.Count(static building => building.buildingType is BuildingType.DECORATION or BuildingType.RENT_HOUSE))));
    }

    [Fact]
    public void First_skip_of_each_type_of_waiting_time_is_free()
    {
        var (shop, playerItemId) = ChangePlayer(player =>
        {
            var sneaker = ItemFactory.InitializeNewItem(new() { itemConfigId = "canvas_sneaker" }, settings, Now);
            player.AddNewItem(sneaker, Now);
            return (Shop(player).playerBuildingId, sneaker.playerItemId);
        });
        SetShop(BuildingStatus.BUILDING, Now.AddHours(1));
        Hurry(PostHurryUpBuilding, new { playerBuildingId = shop }, TutorialFreeChargeType.BuildingHurryUp, isFree: true);
        SetShop(BuildingStatus.BUILDING, Now.AddHours(1));
        Hurry(PostHurryUpBuilding, new { playerBuildingId = shop }, TutorialFreeChargeType.BuildingHurryUp, isFree: false);

        SetShop(BuildingStatus.NORMAL, null);
        RunOperation<ResponsePostAddItemPawnshop>(PostPawnshopAddItem, new { playerBuildingId = shop, slotNumber = 1, playerItemId });
        Hurry(PostPawnshopHurryUpOffer, new { playerBuildingId = shop, slotNumber = 1 }, TutorialFreeChargeType.PawnshopHurryUp, isFree: true);
        Hurry(PostPawnshopHurryUpOffer, new { playerBuildingId = shop, slotNumber = 1 }, TutorialFreeChargeType.PawnshopHurryUp, isFree: false);

        var lot = RunOperation<AuctionUnitsData>(GetAuction, new { },
            new HeaderDictionary { ["auctionConfigId"] = "auction1_ftue", ["pinConfigId"] = "auction1_ftue" });
        // the rivals stop early in the first auction, so that a new player can't lose it
        Assert.InRange(lot.units[0].bids.Values.Max(), 1, 409);
        Hurry(PostFinishAuction, new { lot.playerAuctionId, boughtUnits = new[] { 1 }, unitsFinalBids = new[] { 410 }, boughtHC = true },
            TutorialFreeChargeType.HaulFinishAuctionHC, isFree: true);

        static BuildingSaveData Shop(Player player) => player.City.buildingsData.Find(static building => building.buildingType == BuildingType.PAWNSHOP)!;

        void SetShop(BuildingStatus status, DateTime? end) =>
            ChangePlayer(player => (Shop(player).cityBuildingStatus, Shop(player).endDateTime) = (status, end));

        void Hurry(EndpointType operation, object body, TutorialFreeChargeType kind, bool isFree)
        {
            var gems = ChangePlayer(static player => player.Wallet.hc = 1000);
            RunOperation<GameResponseBase>(operation, body, kind.ToString());
            Assert.Equal((isFree, true),
                ChangePlayer(player => (player.Wallet.hc == gems, player.Get<PlayerTutorialData>().CheckFreeCostTutorialHasUsed(kind))));
        }
    }

    [Fact]
    public void Reporting_a_completed_tutorial_saves_it_but_grants_no_reward()
    {
        var before = ChangePlayer(static player => GameJson.Serialize(player.Wallet));
        var response = RunOperation<PlayerTutorialResponse>(PostCheckFtueStep,
            new CompletedTutorialStagesRequest { tutorialStagesType = [TutorialStageType.PowerUpKick, (TutorialStageType)999, TutorialStageType.None] });
        Assert.True(response.playerTutorials!.CheckTutorialHasCompleted(TutorialStageType.PowerUpKick));
        Assert.DoesNotContain(response.playerTutorials.tutorialStages,
            static tutorial => tutorial.tutorialStage is TutorialStageType.None or (TutorialStageType)999);
        Assert.Equal(before, ChangePlayer(static player => GameJson.Serialize(player.Wallet)));
    }
}
