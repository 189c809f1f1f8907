namespace Vantor.Tutorial.Requirements;

/// <summary>A requirement that is met when the player can pay the sum of several costs.</summary>
public class WaitRequirementCosts : WaitRequirementsBase
{
    public WaitRequirementCostsBase[]? waitRequerimentCosts;

    protected override bool CheckRequirementIsComplete() => waitRequerimentCosts is { } sources && GameData.Wallet.CheckCosts([.. sources
        .SelectMany(static source => source.GetCostsData())
        .GroupBy(static cost => (cost.currencyType, cost.currencySubType))
        .Select(static group => new CostData
        {
            currencyType = group.Key.currencyType,
            currencySubType = group.Key.currencySubType,
            price = group.Sum(static cost => cost.price),
        })]);
}

/// <summary>Base class for the costs that <see cref="WaitRequirementCosts"/> adds up.</summary>
public abstract class WaitRequirementCostsBase
{
    public abstract CostData[] GetCostsData();
}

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
        ArgumentOutOfRangeException.ThrowIfGreaterThan((int)costTypes, (int)(BuildingCostType.InitialCost | BuildingCostType.FinalCost));
        var level = buildingTargetId.GetBuildingSettings(targetLevelSettings)!;
        return [.. costTypes.HasFlag(BuildingCostType.InitialCost) ? level.initialCost : [],
            .. costTypes.HasFlag(BuildingCostType.FinalCost) ? level.finalCost : []];
    }
}

/// <summary>Requires that the player has the amount of money that the game suggests for a certain auction.</summary>
public class WaitRequirementAuctionCost : WaitRequirementCostsBase
{
    public string auctionId = "";

    public override CostData[] GetCostsData() =>
        [Currencies.CreateCost(CurrencyType.SC, GameData.Get<DatabaseAuctionsScriptable>().GetAuctionById(auctionId)!.suggestPrice)];
}

public class WaitRequirementCustomCost : WaitRequirementCostsBase
{
    public CostData[] costData = [];

    public override CostData[] GetCostsData() => costData;
}
