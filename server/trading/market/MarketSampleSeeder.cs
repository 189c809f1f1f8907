namespace Vantor.Server;

/// <summary>Gives sample players market deals in every state.</summary>
// LeagueSampleSeeder runs first, because the larger market hall must not affect its calculation of the player's net worth
[RunsAfter(typeof(LeagueSampleSeeder))]
public sealed class MarketSampleSeeder : ISampleSeeder
{
    /// <summary>The deals that each sample player has. If the hours left are negative, the deal has expired.</summary>
    static readonly (TypeNegotiation Type, string ItemConfigId, double HoursLeft, bool IsAccepted)[] sampleDeals =
    [
        (TypeNegotiation.OFFER, "pocket_watch", HoursLeft: 70, IsAccepted: false),
        (TypeNegotiation.OFFER, "top_hat", HoursLeft: 40, IsAccepted: true),
        (TypeNegotiation.OFFER, "claw_hammer", HoursLeft: -2, IsAccepted: false),
        (TypeNegotiation.REQUISITION, "teddy_bear", HoursLeft: 20, IsAccepted: false),
    ];

    public void AddSampleData(Player player, SamplePlayerProgress progress, Settings settings, DateTime now)
    {
        if (progress == SamplePlayerProgress.New)
            return;

        var marketHall = player.City.buildingsData.Find(static building => building.buildingType == BuildingType.GLOBALMARKET)!;
        marketHall.level = progress == SamplePlayerProgress.Full ? 4 : 2;

        var rules = settings.Get<SettingsGlobalMarketScriptable>().Data;
        var random = RandomExtensions.CreateSeededRandom(player.Id);
        var acceptingBot = settings.Bots.PickRandomBots(count: 1, levelRange: 1..20, random, now).First();
        foreach (var (index, (type, itemConfigId, hoursLeft, isAccepted)) in sampleDeals.Index())
        {
            var item = ItemFactory.InitializeNewItem(new() { itemConfigId = itemConfigId }, settings, now);
            var price = Currencies.CreateCost(CurrencyType.SC, item.price);

            // an accepted deal contains the name and the avatar of the player who has accepted it
            var (username, avatarIndex) = isAccepted
                ? (acceptingBot.Username, acceptingBot.AvatarIndex)
                : (player.Profile.username, player.Profile.avatarIndex);
            var deal = new NegotiationSaveData(type, item, price, rules.GetConfig(type)!.GetTax(item.price))
            {
                negotiationId = NewPlayerFactory.CreateRandomObjectId(),
                slotNumber = index + 1,
                playerBuildingId = marketHall.playerBuildingId,
                userId = player.Id,
                successful = isAccepted,
                username = username,
                avatarIndex = avatarIndex,
                startDateTime = now.AddHours(hoursLeft - rules.GetTimeDuration(type)),
                endDateTime = now.AddHours(hoursLeft),
            };

            var record = player.SharedRecords.GetOrCreate<MarketDealRecord>(deal.negotiationId);
            record.deal = deal;
            record.seenUntil = now;
        }
    }
}
