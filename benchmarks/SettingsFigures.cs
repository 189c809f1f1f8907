using System.Diagnostics;

namespace Bench;

static class SettingsFigures
{
    static readonly SettingsFolder folder = new(ContentFolder.GetSubfolderPath("settings"));

    static readonly PlayerData player = new() { playerStatus = { level = 9 }, playerWallet = { Coins = 100 } };

    static readonly RequirementData[] requirements =
    [
        new() { requirementType = EnumType.STATUS, requirementSubType = RequirementsType.LEVEL, value = "5" },
        new() { requirementType = EnumType.CURRENCY, requirementSubType = RequirementsType.SC, value = "100" },
    ];

    static readonly CostData[] costs = [new() { currencyType = EnumType.CURRENCY, currencySubType = CurrencyType.SC, price = 50 }];

    public static IEnumerable<Figure> All =>
    [
        new("settings", "initializing all settings for the first time", "ms", 50, MeasureInitialization),
        new("settings", "bytes allocated to check requirements", "B", 0,
            () => MeasureAllocation(static () => RequirementChecker.CheckRequirements(requirements, player, LogicalOperatorType.AND, DateTime.MinValue))),
        new("settings", "bytes allocated to check a button's requirements", "B", 0,
            () => MeasureAllocation(static () => player.playerStatus.CheckRequirements(requirements))),
        new("settings", "bytes allocated to check a button's price", "B", 0, () => MeasureAllocation(static () => player.playerWallet.CheckCosts(costs))),
    ];

    static double MeasureAllocation(Func<bool> check) => FigureRunner.MeasureAllocation(1000, calls =>
    {
        for (var call = 0; call < calls; call++)
            check();
    });

    /// <summary>Returns the milliseconds that the game's main thread needs for settings that the server has sent.</summary>
    static double MeasureInitialization()
    {
        var response = GameJson.Deserialize<ResponseAllConfigs>(CreateResponseJson())!;
        var settings = new DatabaseGlobalSettingsScriptable(folder);

        // this part isn't measured, because the game parses these records on other threads
        var sections = settings.ReadSections(response);
        var buildings = response.Read<BuildingPathData[]>("BuildingsConfig");
        var auctions = response.Read<SettingsAuctionData[]>("AuctionsConfig");
        var items = response.Read<ItemData[]>("ItemsConfig");
        var pools = response.Read<SettingsItemPoolData[]>("AuctionPoolConfig");

        // only this part runs on the game's main thread
        var start = Stopwatch.GetTimestamp();
        settings.Get<DatabaseBuildingsScriptable>().InitializeFromRemote(buildings);
        settings.Get<DatabaseAuctionsScriptable>().InitializeFromRemote(auctions);
        settings.InitializeFromRemote(sections);
        settings.Get<DatabaseItemsScriptable>().InitializeFromRemote(items);
        settings.Get<DatabaseAuctionPoolsScriptable>().InitializeFromRemote(pools);
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }

    /// <summary>Returns the server's response with all sections of the settings.</summary>
    static string CreateResponseJson()
    {
        var json = new StringBuilder("{");
        foreach (var section in folder.SectionNames)
            json.Append($"\"{section}\":{Encoding.UTF8.GetString(folder.ReadSectionJson(section))},");
        return json.Append("\"code\":200}").ToString();
    }
}
