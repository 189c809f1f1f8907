using Microsoft.AspNetCore.Http;
using static Vantor.EndpointType;

namespace Tests.Server;

/// <summary>Tests what completes a tutorial, and which payments are free in tutorials.</summary>
public sealed class TutorialProgressTests : OperationsTest
{
    const string PlayerId = "eve";
    const string CottagePath = "rent_house_cottage_path";

    readonly ApiOperationRunner operationRunner;

    public TutorialProgressTests() =>
        operationRunner = new ApiOperationRunner(database, new NewPlayerFactory(settings, hasTutorial: true),
            new EnergyRefillMiddleware(settings), new LevelRewardMiddleware(settings), seed: 1)
        {
            Endpoints = EndpointPipeline.CreateEndpoints(settings),
        };

    /// <summary>Runs an operation for a player who plays with tutorials.</summary>
    /// <param name="freeChargeKind">The kind of free payment that the client claims in this request; empty for none.</param>
    T RunOperation<T>(EndpointType endpoint, object body, string freeChargeKind = "") where T : class =>
        RunOperation<T>(endpoint, body, new HeaderDictionary { ["ftuefree"] = freeChargeKind });

    T RunOperation<T>(EndpointType endpoint, object body, HeaderDictionary headers) where T : class
    {
        var operation = operationsByPath[((OperationPath)endpoint).UrlPath];
        var request = new ApiRequest(headers, Encoding.UTF8.GetBytes(GameJson.Serialize(body)), Now);
        return JsonSerializer.Deserialize<T>(operationRunner.RunOperation(PlayerId, requestId: "", operation, request).Json, GameJson.Options)!;
    }

    /// <summary>Changes the player in an operation of the server, because only then are the changes saved.</summary>
    void ChangePlayer(Action<Player> change)
    {
        var operation = new ApiOperation(HTTPVerb.POST, Path: "access", Handler: (player, _) =>
        {
            change(player);
            return new GameResponseBase();
        });
        var emptyRequest = new ApiRequest(headers: new HeaderDictionary(), body: [], Now);
        operationRunner.RunOperation(PlayerId, requestId: "", operation, emptyRequest);
    }

    /// <summary>Returns the result of a function that reads or changes the player.</summary>
    T AccessPlayer<T>(Func<Player, T> access)
    {
        T? result = default;
        ChangePlayer(player => result = access(player));
        return result!;
    }

    int GetCoins() => AccessPlayer(static player => player.Wallet.Coins);

    bool HasCompleted(TutorialStageType tutorial) => AccessPlayer(player => player.Get<PlayerTutorialData>().CheckTutorialHasCompleted(tutorial));

    ResponsePostCreateBuilding BuyBuilding(string buildingConfigId, string lotConfigId, string freeChargeKind = "") =>
        RunOperation<ResponsePostCreateBuilding>(PostPurchaseBuilding, new { buildingConfigId, lotConfigId }, freeChargeKind);

    [Fact]
    public void Tutorials_of_reached_levels_count_as_completed_for_older_accounts()
    {
        // the player has reached level 5 in a version without tutorials
        ChangePlayer(static player =>
        {
            player.Status.level = 5;
            player.Set(new PlayerTutorialData());
            player.Get<NewPlayerFactory.AccountRecord>().hasLessons = false;
        });

        // the tutorials up to this level count as completed
        Assert.True(HasCompleted(TutorialStageType.FirstAuction));
        Assert.True(HasCompleted(TutorialStageType.Mission));
        Assert.True(HasCompleted(TutorialStageType.Building));
        Assert.True(HasCompleted(TutorialStageType.College));

        // those of higher levels don't
        Assert.False(HasCompleted(TutorialStageType.Gallery));
        Assert.False(HasCompleted(TutorialStageType.League01));

        // the tutorial about the gallery is still open when the player reaches its level
        ChangePlayer(static player => player.Status.level = 6);
        Assert.False(HasCompleted(TutorialStageType.Gallery));
    }

    [Fact]
    public void Constructing_a_building_ends_its_tutorial_and_is_free_only_once()
    {
        ChangePlayer(static player => player.Status.level = 10);
        Assert.False(HasCompleted(TutorialStageType.Building));
        var firstLevel = settings.Get<DatabaseBuildingsScriptable>().GetBuildingPathById(CottagePath)!.Data.GetFirstLevel()!.Data;
        var price = firstLevel.initialCost.Sum(static cost => cost.price);
        Assert.True(price > 0);

        // the player claims the free payment of another tutorial, so this house costs its price
        BuyCottage("26_lot", TutorialFreeChargeType.CollegeHurryUp, expectedPrice: price);
        Assert.True(HasCompleted(TutorialStageType.Building));

        // in the tutorial about buildings, the player gets one house for free
        RestartBuildingTutorial();
        var response = BuyCottage("27_lot", TutorialFreeChargeType.BuildingFree, expectedPrice: 0);
        Assert.Contains("PlayerTutorialData", response.records!.Keys); // tells the client that the free house is used up

        // another house isn't free, even if this tutorial starts again
        RestartBuildingTutorial();
        BuyCottage("28_lot", TutorialFreeChargeType.BuildingFree, expectedPrice: price);

        void RestartBuildingTutorial() => ChangePlayer(static player =>
            player.Get<PlayerTutorialData>().tutorialStages.RemoveAll(static tutorial => tutorial.tutorialStage == TutorialStageType.Building));
    }

    /// <summary>Buys a house, and checks what the player has paid for it.</summary>
    /// <param name="claimedPayment">The kind of free payment that the client claims.</param>
    ResponsePostCreateBuilding BuyCottage(string lotId, TutorialFreeChargeType claimedPayment, int expectedPrice)
    {
        var coinsBefore = GetCoins();
        var response = BuyBuilding(CottagePath, lotId, freeChargeKind: $"{claimedPayment}");
        Assert.Equal(coinsBefore - expectedPrice, GetCoins());
        return response;
    }

    [Fact]
    public void First_house_is_still_free_after_a_decoration_was_bought()
    {
        // the tutorial continues, because it is about houses
        BuyBuilding("decoration_flowers_path", "26_lot");
        var coinsBefore = GetCoins();
        BuyBuilding(CottagePath, "27_lot", freeChargeKind: "BuildingFree");
        Assert.Equal(coinsBefore, GetCoins());

        var boughtBuildingCount = AccessPlayer(static player =>
            player.City.buildingsData.Count(static building => building.buildingType is BuildingType.DECORATION or BuildingType.RENT_HOUSE));
        Assert.Equal(2, boughtBuildingCount);
    }

    /// <summary>Sends a request that claims a free payment of this kind. Checks that it really was free, or otherwise that it has cost gems.</summary>
    void AssertGemPayment(EndpointType operation, object body, TutorialFreeChargeType kind, bool isFree)
    {
        const int initialGems = 1000;

        ChangePlayer(static player => player.Wallet.Gems = initialGems);
        RunOperation<GameResponseBase>(operation, body, freeChargeKind: kind.ToString());
        var remainingGems = AccessPlayer(static player => player.Wallet.Gems);
        Assert.Equal(isFree, remainingGems == initialGems);

        // in both cases, the free payment of this kind must be used up now
        var isUsedUp = AccessPlayer(player => player.Get<PlayerTutorialData>().CheckFreeCostTutorialHasUsed(kind));
        Assert.True(isUsedUp);
    }

    static BuildingSaveData FindPawnshop(Player player) =>
        player.City.buildingsData.Find(static building => building.buildingType == BuildingType.PAWNSHOP)!;

    void SetPawnshop(BuildingStatus status, DateTime? constructionEnd) => ChangePlayer(player =>
    {
        var pawnshop = FindPawnshop(player);
        pawnshop.cityBuildingStatus = status;
        pawnshop.endDateTime = constructionEnd;
    });

    /// <summary>Gives the player a new item, and puts it up for sale in the first slot of the pawnshop.</summary>
    void PutNewItemUpForSale(string itemConfigId, string pawnshopId)
    {
        var playerItemId = AccessPlayer(player =>
        {
            var item = ItemFactory.InitializeNewItem(new() { itemConfigId = itemConfigId }, settings, Now);
            player.AddNewItem(item, Now);
            return item.playerItemId;
        });
        RunOperation<ResponsePostAddItemPawnshop>(PostPawnshopAddItem, new { playerBuildingId = pawnshopId, slotNumber = 1, playerItemId });
    }

    [Fact]
    public void First_skip_of_a_construction_and_of_a_wait_for_a_buyer_is_free()
    {
        // the player ends the construction of the pawnshop twice; only the first time is free
        var pawnshopId = AccessPlayer(static player => FindPawnshop(player).playerBuildingId);
        var skipConstruction = new { playerBuildingId = pawnshopId };
        SetPawnshop(BuildingStatus.BUILDING, Now.AddHours(1));
        AssertGemPayment(PostHurryUpBuilding, skipConstruction, TutorialFreeChargeType.BuildingHurryUp, isFree: true);
        SetPawnshop(BuildingStatus.BUILDING, Now.AddHours(1));
        AssertGemPayment(PostHurryUpBuilding, skipConstruction, TutorialFreeChargeType.BuildingHurryUp, isFree: false);

        // the player puts an item up for sale, and skips the wait for the first two buyers; only the first one is free
        SetPawnshop(BuildingStatus.NORMAL, constructionEnd: null);
        PutNewItemUpForSale("canvas_sneaker", pawnshopId);
        var skipWaitForBuyer = new { playerBuildingId = pawnshopId, slotNumber = 1 };
        AssertGemPayment(PostPawnshopHurryUpOffer, skipWaitForBuyer, TutorialFreeChargeType.PawnshopHurryUp, isFree: true);
        AssertGemPayment(PostPawnshopHurryUpOffer, skipWaitForBuyer, TutorialFreeChargeType.PawnshopHurryUp, isFree: false);
    }

    [Fact]
    public void First_auction_can_be_won_and_its_items_are_sold_at_a_better_price_for_free()
    {
        const int playersBid = 410;

        var auction = RunOperation<AuctionUnitsData>(GetAuction, new { },
            new HeaderDictionary { ["auctionConfigId"] = "auction1_ftue", ["pinConfigId"] = "auction1_ftue" });

        // the rivals stop early in the first auction, so that a new player can't lose it
        var highestRivalBid = auction.units[0].bids.Values.Max();
        Assert.InRange(highestRivalBid, 1, playersBid - 1);

        // the player reports the won unit, and sells its items
        var auctionReport = new
        {
            auction.playerAuctionId,
            boughtUnits = new[] { 1 },
            unitsFinalBids = new[] { playersBid },
            boughtHC = true, // the better price, which usually costs gems
        };
        AssertGemPayment(PostFinishAuction, auctionReport, TutorialFreeChargeType.HaulFinishAuctionHC, isFree: true);
    }

    [Fact]
    public void Reporting_a_completed_tutorial_saves_it_but_grants_no_reward()
    {
        const TutorialStageType unknownTutorial = (TutorialStageType)999;

        // of the three reported tutorials, only the first one exists
        var walletBefore = AccessPlayer(static player => GameJson.Serialize(player.Wallet));
        var response = RunOperation<PlayerTutorialResponse>(PostCheckFtueStep,
            new CompletedTutorialStagesRequest { tutorialStagesType = [TutorialStageType.PowerUpKick, unknownTutorial, TutorialStageType.None] });
        Assert.True(response.playerTutorials!.CheckTutorialHasCompleted(TutorialStageType.PowerUpKick));
        Assert.DoesNotContain(response.playerTutorials.tutorialStages,
            static tutorial => tutorial.tutorialStage is TutorialStageType.None or unknownTutorial);
        Assert.Equal(walletBefore, AccessPlayer(static player => GameJson.Serialize(player.Wallet)));
    }
}
