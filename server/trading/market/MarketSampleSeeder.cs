namespace Vantor.Server;

/// <summary>Gives sample players market deals in every state.</summary>
// LeagueSampleSeeder runs first, because the larger market hall must not affect its calculation of the player's net worth
[RunsAfter(typeof(LeagueSampleSeeder))]
public sealed class MarketSampleSeeder : ISampleSeeder
{
    static readonly (TypeNegotiation Type, string Kind, double HoursLeft, bool IsTaken)[] deals =
        [(TypeNegotiation.OFFER, "pocket_watch", 70, false), (TypeNegotiation.OFFER, "top_hat", 40, true),
            (TypeNegotiation.OFFER, "claw_hammer", -2, false), (TypeNegotiation.REQUISITION, "teddy_bear", 20, false)];

    public void AddSampleData(Player player, SamplePlayerProgress progress, Settings settings, DateTime now)
    {
        if (progress == SamplePlayerProgress.New)
            return;

        var building = player.City.buildingsData.Find(static building => building.buildingType == BuildingType.GLOBALMARKET)!;
        building.level = progress == SamplePlayerProgress.Full ? 4 : 2;
        var rules = settings.Get<SettingsGlobalMarketScriptable>().Data;
        var acceptingBot = settings.Bots.PickRandomBots(1, 1..20, null, RandomExtensions.CreateSeededRandom(player.Id), now).First();
        foreach (var (index, (type, itemConfigId, hoursLeft, isTaken)) in deals.Index())
        {
            var item = ItemFactory.InitializeNewItem(new() { itemConfigId = itemConfigId }, settings, now);
            var id = NewPlayerFactory.CreateRandomObjectId();
            var record = player.SharedRecords.GetOrCreate<MarketDealRecord>(id);
            record.seenUntil = now;
            record.deal = new(type, item, Currencies.CreateCost(CurrencyType.SC, item.price), rules.GetConfig(type)!.GetTax(item.price))
            {
                negotiationId = id,
                slotNumber = index + 1,
                playerBuildingId = building.playerBuildingId,
                userId = player.Id,
                successful = isTaken,
                username = isTaken ? acceptingBot.Username : player.Profile.username,
                avatarIndex = isTaken ? acceptingBot.AvatarIndex : player.Profile.avatarIndex,
                startDateTime = now.AddHours(hoursLeft - rules.GetTimeDuration(type)),
                endDateTime = now.AddHours(hoursLeft),
            };
        }
    }
}
