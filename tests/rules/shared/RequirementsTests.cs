using static Vantor.RequirementsType;

namespace Tests.Rules.Shared;

public sealed class RequirementsTests
{
    static readonly DateTime now = new(2026, 5, 1, 10, 0, 0, DateTimeKind.Utc);

    static readonly PlayerData player = new()
    {
        playerWallet = { Coins = 100, energy = 3 },
        playerStatus = { level = 5, galleryNetWorth = 30, skinsNetworth = 12 },
        playerInventory = { itemsLimitCount = 1 },
    };

    static RequirementData CreateRequirement(EnumType kind, RequirementsType subType, string value) =>
        new() { requirementType = kind, requirementSubType = subType, value = value };

    [Theory]
    [InlineData(EnumType.STATUS, LEVEL, "5", true)]
    [InlineData(EnumType.STATUS, LEVEL, "6", false)]
    [InlineData(EnumType.STATUS, NET_WORTH, "42", true)]
    [InlineData(EnumType.STATUS, SC, "0", false)]
    [InlineData(EnumType.CURRENCY, SC, "101", false)]
    [InlineData(EnumType.CURRENCY, ENERGY, "3", true)]
    [InlineData(EnumType.OTHER, HAS_INVENTORY_SPACE, "", true)]
    [InlineData(EnumType.OTHER, DATE, "2026-05-01T10:00:00Z", true)]
    [InlineData(EnumType.OTHER, DATE, "2026-05-01T10:00:01Z", false)]
    [InlineData(EnumType.OTHER, MISSION, "whatever", true)]
    [InlineData(EnumType.SKIN, LEVEL, "1", false)]
    public void Requirement_is_checked_against_the_matching_player_data(EnumType kind, RequirementsType subType, string value, bool isMet)
    {
        Assert.Equal(isMet, RequirementChecker.CheckRequirement(CreateRequirement(kind, subType, value), player, now));
        Assert.True(RequirementChecker.CheckRequirement(CreateRequirement(kind, subType, value), player, now, [subType]));
    }

    [Fact]
    public void Requirement_lists_can_be_combined_with_AND_or_OR()
    {
        RequirementData[] mixed = [CreateRequirement(EnumType.STATUS, LEVEL, "9"), CreateRequirement(EnumType.CURRENCY, SC, "1")];

        bool Check(RequirementData[]? list, LogicalOperatorType joined) => RequirementChecker.CheckRequirements(list, player, joined, now);

        Assert.False(Check(mixed, LogicalOperatorType.AND));
        Assert.True(Check(mixed, LogicalOperatorType.OR));
        Assert.True(Check([], LogicalOperatorType.AND));
        Assert.False(Check([], LogicalOperatorType.OR));
        Assert.True(Check(null, LogicalOperatorType.OR));
        Assert.Throws<ArgumentException>(() => Check(mixed, (LogicalOperatorType)7));
    }

    [Fact]
    public void Specific_requirement_results_replace_general_ones_of_the_same_type()
    {
        var joined = RequirementChecker.JoinSpecificRequirements([(LEVEL, false), (SC, true)], [(LEVEL, true), (LEVEL, true), (DATE, false)]);
        Assert.Equal([(LEVEL, true), (SC, true), (LEVEL, true), (DATE, false)], joined);
    }

    [Fact]
    public void Costs_are_found_by_currency_and_equal_rewards_are_merged()
    {
        RequirementData[] requirements =
            [CreateRequirement(EnumType.CURRENCY, NONE, "1"), CreateRequirement(EnumType.CURRENCY, SC, "2"), CreateRequirement(EnumType.CURRENCY, HC, "3")];
        Assert.Equal(["1", "2"], RequirementChecker.GetRequirements(requirements, EnumType.CURRENCY, SC).Select(static requirement => requirement.value));
        CostData[] costs = [new() { currencyType = EnumType.MATERIAL },
            new() { currencyType = EnumType.CURRENCY, currencySubType = CurrencyType.HC, price = 4 }];
        Assert.Equal(4, Currencies.GetCost(costs, EnumType.CURRENCY, CurrencyType.NONE)!.price);
        Assert.Null(Currencies.GetCost(costs, EnumType.CURRENCY, CurrencyType.SC));

        RewardValueDataWithString Reward(EnumType kind, string subType, int value) => new() { rewardType = kind, rewardSubType = subType, value = value };

        var merged = Currencies.MergeRewards([Reward(EnumType.CURRENCY, "SC", 10), Reward(EnumType.ITEM, "top_hat", 1), Reward(EnumType.CURRENCY, "SC", 5)]);
        Assert.Equal([("SC", 15), ("top_hat", 1)], merged.Select(static reward => (reward.rewardSubType!, reward.value)));
    }
}
