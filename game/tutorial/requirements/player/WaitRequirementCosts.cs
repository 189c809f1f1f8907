namespace Vantor.Tutorial.Requirements;

/// <summary>A requirement that is met when the player can pay the sum of several costs.</summary>
public class WaitRequirementCosts : WaitRequirementsBase
{
    /// <summary>The costs that are added up. The requirement is never met if this is null.</summary>
    public WaitRequirementCostsBase[]? waitRequerimentCosts;

    protected override bool CheckRequirementIsComplete()
    {
        if (waitRequerimentCosts is null)
            return false;

        var allCosts = waitRequerimentCosts.SelectMany(static source => source.GetCostsData());
        return GameData.Wallet.CheckCosts(AddUpByCurrency(allCosts));
    }

    /// <summary>Returns one entry for each currency, with the sum of all prices in this currency.</summary>
    static CostData[] AddUpByCurrency(IEnumerable<CostData> costs)
    {
        var costsByCurrency = costs.GroupBy(static cost => (cost.currencyType, cost.currencySubType));
        return [.. costsByCurrency.Select(static group => new CostData
        {
            currencyType = group.Key.currencyType,
            currencySubType = group.Key.currencySubType,
            price = group.Sum(static cost => cost.price),
        })];
    }
}

/// <summary>Base class for the costs that <see cref="WaitRequirementCosts"/> adds up.</summary>
public abstract class WaitRequirementCostsBase
{
    /// <summary>Returns the costs. Called each time the requirement is checked.</summary>
    public abstract CostData[] GetCostsData();
}

/// <summary>The costs of a building that count: those at the start of the construction, those at its end, or both.</summary>
[Flags]
public enum BuildingCostType
{
    InitialCost = 1,
    FinalCost = 2,
}

/// <summary>The costs of building a certain level of a building.</summary>
public class BuildingCostsRequirement : WaitRequirementCostsBase
{
    public BuildingTargetId buildingTargetId = new();
    public int targetLevelSettings = 1;
    public BuildingCostType costTypes = BuildingCostType.InitialCost;

    public override CostData[] GetCostsData()
    {
        ThrowIfCostTypesAreUnknown();

        var level = buildingTargetId.FindBuildingSettings(targetLevelSettings)!;
        var costs = new List<CostData>();
        if (costTypes.HasFlag(BuildingCostType.InitialCost))
            costs.AddRange(level.initialCost);
        if (costTypes.HasFlag(BuildingCostType.FinalCost))
            costs.AddRange(level.finalCost);
        return [.. costs];
    }

    /// <summary>Throws an exception if <see cref="costTypes"/> has a value that stands for no cost type and for no combination of them.</summary>
    void ThrowIfCostTypesAreUnknown()
    {
        const BuildingCostType allCostTypes = BuildingCostType.InitialCost | BuildingCostType.FinalCost;
        ArgumentOutOfRangeException.ThrowIfGreaterThan((int)costTypes, (int)allCostTypes);
    }
}

/// <summary>Requires that the player has the amount of money that the game suggests for a certain auction.</summary>
public class WaitRequirementAuctionCost : WaitRequirementCostsBase
{
    public string auctionId = "";

    public override CostData[] GetCostsData() =>
        [Currencies.CreateCost(CurrencyType.SC, price: GameData.Get<DatabaseAuctionsScriptable>().GetAuctionById(auctionId)!.suggestPrice)];
}

/// <summary>Costs that are set directly.</summary>
public class WaitRequirementCustomCost : WaitRequirementCostsBase
{
    public CostData[] costData = [];

    public override CostData[] GetCostsData() => costData;
}
