using static Vantor.RequirementsType;

namespace Tests.Rules.Shared;

public sealed class RequirementsTests
{
    static readonly DateTime now = new(2026, 5, 1, 10, 0, 0, DateTimeKind.Utc);

    /// <summary>A player of level 5 with 100 coins, 3 energy, a net worth of 42, and one free place for an item.</summary>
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
    [InlineData(EnumType.STATUS, SC, "0", false)] // coins belong to the wallet, not to the status
    [InlineData(EnumType.CURRENCY, SC, "101", false)]
    [InlineData(EnumType.CURRENCY, ENERGY, "3", true)]
    [InlineData(EnumType.OTHER, HAS_INVENTORY_SPACE, "", true)]
    [InlineData(EnumType.OTHER, DATE, "2026-05-01T10:00:00Z", true)]
    [InlineData(EnumType.OTHER, DATE, "2026-05-01T10:00:01Z", false)]
    [InlineData(EnumType.OTHER, MISSION, "whatever", true)] // counts as met here, because the missions check it themselves
    [InlineData(EnumType.SKIN, LEVEL, "1", false)] // there are no requirements for skins
    public void Requirement_is_checked_against_the_matching_player_data(EnumType kind, RequirementsType subType, string value, bool isMet)
    {
        var requirement = CreateRequirement(kind, subType, value);
        Assert.Equal(isMet, RequirementChecker.CheckRequirement(requirement, player, now));

        // an ignored requirement always counts as met
        Assert.True(RequirementChecker.CheckRequirement(requirement, player, now, ignoreSubTypes: [subType]));
    }

    [Fact]
    public void Requirement_lists_can_be_combined_with_AND_or_OR()
    {
        var unmetRequirement = CreateRequirement(EnumType.STATUS, LEVEL, "9");
        var metRequirement = CreateRequirement(EnumType.CURRENCY, SC, "1");
        Assert.False(Check([unmetRequirement, metRequirement], LogicalOperatorType.AND));
        Assert.True(Check([unmetRequirement, metRequirement], LogicalOperatorType.OR));

        // an empty list contains no unmet requirement, which is enough for AND
        Assert.True(Check([], LogicalOperatorType.AND));

        // an empty list contains no met requirement either, but OR needs one
        Assert.False(Check([], LogicalOperatorType.OR));

        // a missing list means that there are no conditions
        Assert.True(Check(null, LogicalOperatorType.OR));

        var unknownOperator = (LogicalOperatorType)7;
        Assert.Throws<ArgumentException>(() => Check([metRequirement], unknownOperator));

        static bool Check(RequirementData[]? requirements, LogicalOperatorType logicalOperator) =>
            RequirementChecker.CheckRequirements(requirements, player, logicalOperator, now);
    }

    [Fact]
    public void Specific_requirement_results_replace_general_ones_of_the_same_type()
    {
        var results = RequirementChecker.JoinSpecificRequirements(
            results: [(LEVEL, false), (SC, true)],
            specificResults: [(LEVEL, true), (LEVEL, true), (DATE, false)]);

        // the first specific result replaces the general one for the level, and the other two are added
        Assert.Equal([(LEVEL, true), (SC, true), (LEVEL, true), (DATE, false)], results);
    }

    [Fact]
    public void Requirement_without_a_sub_type_is_found_for_every_sub_type()
    {
        var anyCurrency = CreateRequirement(EnumType.CURRENCY, NONE, "1");
        var coins = CreateRequirement(EnumType.CURRENCY, SC, "2");
        var gems = CreateRequirement(EnumType.CURRENCY, HC, "3");
        Assert.Equal([anyCurrency, coins], RequirementChecker.GetRequirements([anyCurrency, coins, gems], EnumType.CURRENCY, SC));
    }

    [Fact]
    public void Cost_is_found_by_its_currency_or_only_by_its_type()
    {
        var materialCost = new CostData { currencyType = EnumType.MATERIAL };
        var gemCost = new CostData { currencyType = EnumType.CURRENCY, currencySubType = CurrencyType.HC };
        Assert.Same(gemCost, Currencies.GetCost([materialCost, gemCost], EnumType.CURRENCY, CurrencyType.NONE));
        Assert.Null(Currencies.GetCost([materialCost, gemCost], EnumType.CURRENCY, CurrencyType.SC));
    }

    [Fact]
    public void Rewards_of_the_same_kind_are_merged()
    {
        RewardValueDataWithString[] rewards =
        [
            new() { rewardType = EnumType.CURRENCY, rewardSubType = "SC", value = 10 },
            new() { rewardType = EnumType.ITEM, rewardSubType = "top_hat", value = 1 },
            new() { rewardType = EnumType.CURRENCY, rewardSubType = "SC", value = 5 },
        ];

        var mergedRewards = Currencies.MergeRewards(rewards);
        Assert.Equal(["SC", "top_hat"], mergedRewards.Select(static reward => reward.rewardSubType));
        Assert.Equal([15, 1], mergedRewards.Select(static reward => reward.value));
    }
}
