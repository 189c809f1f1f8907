using Microsoft.AspNetCore.Http;

namespace Bench;

/// <summary>A new player's first hour, played by the server's rules alone. He mends and raises what he can pay, else he goes to an auction.</summary>
sealed class FirstHour
{
    /// <summary>Minutes that things take a player: a change in the city, and each unit of an auction with its way and haul.</summary>
    const double Change = 0.4, Unit = 1.3, Haul = 0.9;

    /// <summary>Coins that he keeps for the next auction.</summary>
    const int SmallestBid = 450;

    readonly Settings settings = new(Path.Combine(AppContext.BaseDirectory, "content"));
    readonly Family[] families;
    readonly Dictionary<string, Operation> operations;
    readonly Refills refills;
    readonly DateTime start = new(2030, 5, 1, 12, 0, 0, DateTimeKind.Utc);
    Player player = null!;
    double minute;

    /// <summary>What happened, by minute.</summary>
    public List<(double Minute, string What)> Diary { get; } = [];

    public double FirstRepair { get; private set; } = 60;
    public double FirstIncome { get; private set; } = 60;

    public int Auctions { get; private set; }

    /// <summary>What he does with finds that no set needs.</summary>
    public CounterTrade Trade { get; }

    /// <summary>The longest time in which nothing new stood, rose or opened.</summary>
    public double LongestWait => Diary.Select(static entry => entry.Minute).Append(60).Zip([0, .. Diary.Select(static entry => entry.Minute)]).Max(static pair => pair.First - pair.Second);

    DateTime Now => start.AddMinutes(minute);

    public FirstHour(int seed = 5)
    {
        settings.Prepare();
        families = [.. Families.Create(settings)];
        operations = families.SelectMany(static family => family.Operations).ToDictionary(static operation => operation.Path);
        refills = new Refills(settings);
        Trade = new(settings);
        var folder = Directory.CreateTempSubdirectory("hour-");
        using (var store = new Store(Path.Combine(folder.FullName, "players.db")))
        {
            player = new Player("ada", store, new Random(seed));
            new NewPlayers(settings).Begin(player, Now);
            minute = 0.5;
            while (minute < 60)
                Act();
        }
        folder.Delete(recursive: true);
    }

    void Act()
    {
        var level = player.Status.level;
        if (!(Finish() || Collect() || Repair() || Raise() || Buy() || Open() || Bid()))
            minute += Math.Max(0.5, Trade.StandAtCounter(player, Now, CanSpare));
        for (; level < player.Status.level; level++)
        {
            player.Give(settings.Get<SettingsPlayerLevelScriptable>().Data.levelReward.FirstOrDefault(reward => reward.level == level + 1)?.rewardsData ?? [], settings, Now);
            Note($"level {level + 1}");
        }
    }

    void Note(string what) => Diary.Add((minute, $"{what,-32} {player.Wallet.sc,6} coins, {player.Wallet.energy,3} energy, level {player.Status.level}"));

    bool Try(EndpointType endpoint, object body, double time, string? what = null)
    {
        var wallet = GameJson.Write(player.Wallet);
        try
        {
            refills.Around(player, Now, () => operations[EndpointPaths.Of(endpoint)!].Answer(player, new Call(new HeaderDictionary(), Encoding.UTF8.GetBytes(GameJson.Write(body)), Now)));
        }
        catch (Refusal)
        {
            player.Set(GameJson.Read<PlayerWalletData>(wallet)!);
            return false;
        }
        while (player.TakeFacts() is { Length: > 0 } facts)
            foreach (var fact in facts)
                foreach (var family in families)
                    family.Hear(player, fact, Now);
        minute += time;
        if (what is not null)
            Note(what);
        return true;
    }

    bool Finish()
    {
        foreach (var building in player.City.buildingsData.Where(building => building.endDateTime <= Now).ToArray())
        {
            var isNew = building.cityBuildingStatus == BuildingStatus.BUILDING;
            if (Try(isNew ? EndpointType.PostCompleteBuilding : EndpointType.PostCompleteUpgradeBuilding, new { building.playerBuildingId }, 0.1, $"{building.GetBuildingData()!.id} {(isNew ? "opens" : "is raised")}"))
                return true;
        }
        return false;
    }

    bool Collect()
    {
        foreach (var building in player.City.buildingsData.Where(building => building.CanCollect(Now)))
            if (Try(EndpointType.PostCollectBuilding, new { building.playerBuildingId }, 0.1))
            {
                FirstIncome = Math.Min(FirstIncome, minute);
                return true;
            }
        return false;
    }

    bool Repair()
    {
        var broken = player.LinkCity(settings).buildingsData.Where(static building => building.cityBuildingStatus == BuildingStatus.BROKEN);
        var next = broken.Where(building => player.Status.CheckRequirements(building.GetBuildingData()!.requirementsData, player.City)).MinBy(static building => building.GetBuildingData()!.initialCost[0].price);
        if (next is null || player.Wallet.sc - next.GetBuildingData()!.initialCost[0].price < SmallestBid || !Try(EndpointType.PostRepairBuilding, new { next.playerBuildingId }, Change, $"repairs {next.buildingConfigId}"))
            return false;
        FirstRepair = Math.Min(FirstRepair, minute);
        return true;
    }

    bool Raise()
    {
        foreach (var building in player.City.buildingsData.Where(static building => building is { cityBuildingStatus: BuildingStatus.NORMAL, endDateTime: null }).ToArray())
            if (building.IsDoingMinorLevels()
                ? CanSpare(building.GetBuildingData()!.minorLevel!.costData) && Try(EndpointType.PostMinorUpgradeBuilding, new { building.playerBuildingId, targetLevel = building.minorLevel + 1 }, 0.1)
                : building.GetBuildingData()?.GetNextLevelBuilding() is { } next && CanSpare(next.Data.finalCost) && Try(EndpointType.PostUpgradeBuilding, new { building.playerBuildingId }, Change, $"raises {next.Data.id}"))
                return true;
        return false;
    }

    /// <summary>He keeps enough for his next bids.</summary>
    bool CanSpare(CostData[] costs) => costs.Sum(static cost => cost.currencySubType == CurrencyType.SC ? cost.price : 0) < (player.Wallet.sc - SmallestBid) / 2;

    bool Buy()
    {
        if (player.City.GetFreeLotView() is { } lotConfigId)
            return settings.Get<DatabaseBuildingsScriptable>().Containers.Select(static path => path.Data)
                .Where(path => path.buildingType is BuildingType.DECORATION or BuildingType.RENT_HOUSE && CanSpare(path.buildingsData[0].initialCost))
                .OrderByDescending(static path => path.buildingType)
                .Any(path => Try(EndpointType.PostPurchaseBuilding, new { buildingConfigId = path.id, lotConfigId }, Change, $"builds {path.buildingsData[0].id}"));
        return settings.Get<DatabaseLotsScriptable>().Containers.Select(static lot => lot.Data).Where(lot => !player.City.HasLotSaveData(lot.id) && CanSpare(lot.costsData))
            .Any(lot => Try(EndpointType.PostUnlockLot, new { lotConfigId = lot.id }, Change, $"buys {lot.id}"));
    }

    /// <summary>Whether the auction lets him in once more before its break, and he has what that costs.</summary>
    bool CanEnter(SettingsAuctionData auction)
    {
        var entry = player.Get<PlayerGameplayData>().GetAuctionData(auction.id) is { } use && use.endDateTime > Now ? use.numEntries + 1 : 1;
        return entry <= auction.GetLargestNumEntries() && player.Wallet.CheckCosts(Array.ConvertAll(auction.GetCostForCurrentNumEntries(entry)!.cost, static cost => new CostData(cost)));
    }

    /// <summary>What the player has earned, wherever on the map it is held.</summary>
    IEnumerable<(GameplayPinData Pin, SettingsAuctionData Auction)> GetOpenAuctions()
    {
        var (record, progress, now) = (player.ReadAll(Now), new AuctionProgress(player, settings), Now);
        var auctions = settings.Get<DatabaseAuctionsScriptable>();
        return settings.Get<SettingsMapGameplayPinsScriptable>().Data.gameplayPinsData
            .Where(static pin => pin is { enableOnMap: true, mapPinType: not MapPinType.BIG_FIVE_COLLECTION })
            .SelectMany(static pin => pin.auctionsData, (pin, offer) => (pin, auction: auctions.GetAuctionById(offer.auctionId)!))
            .Where(one => one.auction.gameplayType == GameplayType.CLASSIC && one.auction.IsPlayable(record, progress, now));
    }

    bool IsFree(GameplayPinData pin) => pin.unlockCost is not { price: > 0 } || player.OwnPin(pin.id).isBought;

    /// <summary>Buys the way into the next stop.</summary>
    bool Open() => GetOpenAuctions().FirstOrDefault(one => !IsFree(one.Pin)).Pin is { unlockCost: { } cost } pin && player.Wallet.sc - cost.price >= SmallestBid
        && Try(EndpointType.PostPurchaseMapPin, new { pinConfigId = pin.id }, 0.2, $"opens {pin.id}");

    /// <summary>Plays the next stop of the road, else the dearest auction that he can afford, over the server's own lot, and brings home what the car takes.</summary>
    bool Bid()
    {
        var (pin, auction) = GetOpenAuctions().Where(one => IsFree(one.Pin) && CanEnter(one.Auction) && player.Wallet.sc >= one.Auction.suggestPrice / 2)
            .OrderByDescending(one => one.Pin.progressionPinNumber > 0 && !player.OwnPin(one.Pin.id).hasCompletedGoals).ThenByDescending(static one => one.Auction.suggestPrice).FirstOrDefault();
        if (auction is null)
            return false;
        var entry = new HeaderDictionary { ["auctionConfigId"] = auction.id, ["pinConfigId"] = pin.id };
        var lot = (AuctionUnitsData)refills.Around(player, Now, () => operations[EndpointPaths.Of(EndpointType.GetAuction)!].Answer(player, new Call(entry, [], Now)));
        var average = auction.suggestPrice * 2.0 / lot.units.Sum(static unit => unit.items.Count);
        var prices = new SensibleBidder(settings).Bid(lot, average, player.Wallet.sc, player.Chance);
        var won = lot.units.Where((_, index) => prices[index] > 0).SelectMany(static unit => unit.items).OrderByDescending(static item => item.price);
        Auctions++;
        var isPlayed = Try(EndpointType.PostFinishAuction, new FinishAuctionRequest
        {
            playerAuctionId = lot.playerAuctionId,
            boughtUnits = [.. prices.Select(static price => price > 0 ? 1 : 0)],
            unitsFinalBids = [.. prices],
            chosenItemsData = [.. won.Select(static item => item.playerItemId)],
        }, Haul + Unit * auction.unitAmount);
        minute += Trade.StandAtCounter(player, Now, CanSpare);
        return isPlayed;
    }
}
