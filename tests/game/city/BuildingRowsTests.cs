namespace Tests.Game.City;

public class BuildingRowsTests : Engine.WorldTest
{
    /// <summary>The arrows that rows show beside an increase.</summary>
    const string ArrowUp = "<sprite=3>", ArrowDown = "<sprite=4>";

    readonly SceneObject screen;

    public BuildingRowsTests() => screen = new("screen", rect: true);

    /// <summary>Returns the visible row, and checks that the others are hidden.</summary>
    static T GetOnlyVisible<T>(IEnumerable<T> rows) where T : Component => Assert.Single(rows, static row => row.Object.IsActiveSelf);

    /// <param name="increase">By how much the next upgrade changes the value; null if there is none.</param>
    [Theory]
    [InlineData(BenefitType.SLOTS, 4f, null, "4", "")]
    [InlineData(BenefitType.SLOTS, 3.5f, 1f, "3.50", "+1 " + ArrowUp)]
    [InlineData(BenefitType.XP, 10f, -2f, "10%", "-2% " + ArrowDown)]
    // a building that needs 88 % of the usual time saves 12 %
    [InlineData(BenefitType.TIME, 88f, -2f, "12%", "+2% " + ArrowUp)]
    public void Benefit_row_shows_the_value_and_its_increase(BenefitType type, float value, float? increase, string expectedValue, string expectedIncrease)
    {
        // there is a row for each type of benefit; a row ignores the values of other types, and stays hidden
        var rows = screen.AddBenefitRows(300);
        foreach (var row in rows)
            row.FillBenefitView(value, type, increasedBenefitValue: increase);
        var visibleRow = GetOnlyVisible(rows);
        Assert.Equal(expectedValue, visibleRow.benefitValueText.Content);
        Assert.Equal(expectedIncrease, visibleRow.increasedValueText.Content);
    }

    [Fact]
    public void Value_is_enlarged_when_it_increases()
    {
        var rows = screen.AddBenefitRows(300);
        foreach (var row in rows)
            row.FillBenefitView(4, BenefitType.SLOTS, increasedBenefitValue: 1, showIncreaseFeedback: true);
        Assert.True(GetOnlyVisible(rows).benefitValueText.Object.LocalScale.X > 1);
    }

    [Theory]
    [InlineData(EnumType.CURRENCY, CurrencyType.SC, 300, "300", true)]
    [InlineData(EnumType.CURRENCY, CurrencyType.SC, 100, "100", false)]
    [InlineData(EnumType.MATERIAL, CurrencyType.BRICK, 5, "3/5", true)]
    // tools come from the scrapyard, which is closed below level 7; until then, the row names the next level that brings some
    [InlineData(EnumType.MATERIAL, CurrencyType.TOOL, 5, "0/5", false, 5, "More with level 6")]
    [InlineData(EnumType.MATERIAL, CurrencyType.TOOL, 5, "0/5", false, 6, "Lv. 7: Scrapyard")]
    [InlineData(EnumType.MATERIAL, CurrencyType.GLASS, 5, "0/5", false, 20, "More with level 21")]
    // the flea market's first stalls sell glass, but no slabs, which come with the market's second level
    [InlineData(EnumType.MATERIAL, CurrencyType.GLASS, 5, "0/5", false, 20, "At the flea market", 1)]
    [InlineData(EnumType.MATERIAL, CurrencyType.SLAB, 5, "0/5", false, 20, "More with level 22", 1)]
    [InlineData(EnumType.MATERIAL, CurrencyType.SLAB, 5, "0/5", false, 20, "At the flea market", 2)]
    public void Cost_row_shows_where_a_missing_currency_can_be_earned(EnumType kind, CurrencyType currency,
        int price, string expectedText, bool hasGoButton, int level = 20, string expectedSource = "", int marketLevel = 0)
    {
        // the player owns 200 coins and 3 bricks
        GameData.Wallet.Coins = 200;
        GameData.Wallet.materialsWallet.materialsData = [new() { currencyType = CurrencyType.BRICK, value = 3 }];
        GameData.PlayerStatus.level = level;
        if (marketLevel > 0)
            GameData.Player.playerCity.buildingsData.Add(
                new() { buildingType = BuildingType.FLEAMARKET, cityBuildingStatus = BuildingStatus.NORMAL, level = marketLevel });

        // fills all rows; a price of 0 must hide the row, and the real price must show one of them
        var noCost = new CostData { currencyType = kind, currencySubType = currency, price = 0 };
        var cost = new CostData { currencyType = kind, currencySubType = currency, price = price };
        var rows = screen.AddCostRows(BuildingMenuPartFactory.SidePanelContentWidth);
        foreach (var row in rows)
        {
            row.FillCostView(noCost, showCurrentAmount: true, canShowGoButton: true);
            Assert.False(row.Object.IsActiveSelf);
            row.FillCostView(cost, showCurrentAmount: true, canShowGoButton: true);
        }

        var visibleRow = GetOnlyVisible(rows);
        Assert.Equal(expectedText, visibleRow.costText.Content);
        Assert.Equal(hasGoButton, visibleRow.goButton!.Object.IsActiveSelf);
        Assert.Equal(expectedSource, visibleRow.currencySourceText.Content);

        // the text must fit into the row without being shortened
        LayoutUpdater.UpdateLayoutsInBranch(screen);
        Assert.DoesNotContain(visibleRow.currencySourceText.Layout.Runs, static run => run.Letters.Contains('…'));

        // in lists, the row must show neither the "go" button nor the source, because a tap on the list entry opens the building's page
        visibleRow.FillCostView(cost, showCurrentAmount: true, canShowGoButton: false);
        Assert.False(visibleRow.goButton.Object.IsActiveSelf);
        Assert.False(visibleRow.currencySourceText.Object.IsActiveSelf);
    }

    [Theory]
    [InlineData("LEVEL", "7", "Lv. 7")]
    [InlineData("NET_WORTH", "900", "0/900")]
    public void Requirement_row_shows_the_required_level_or_the_players_progress(string requirement, string requiredValue, string expectedText)
    {
        var rows = screen.AddRequirementRows(300);
        var requirementData = new RequirementDataWithString { requirementType = EnumType.STATUS, requirementSubType = requirement, value = requiredValue };
        foreach (var row in rows)
            row.FillRequirementView(requirementData, showCurrentAmount: true);
        Assert.Equal(expectedText, GetOnlyVisible(rows).requirementText.Content);
    }

    [Fact]
    public void Unmet_building_requirement_shows_a_go_button()
    {
        var group = screen.AddUnmetRequirement(onGoThere: static () => { });

        // the player is at level 1, so only the second requirement is unmet: the storage must have level 3
        group.ShowRequirement(
        [
            new() { requirementType = EnumType.STATUS, requirementSubType = "LEVEL", value = "1" },
            new() { requirementType = EnumType.BUILDING_MAJOR_LEVEL, requirementSubType = "deposit_path", value = "3" },
        ]);
        Assert.Equal("Storage: level 3 needed", group.text.Content);
        Assert.Equal("deposit_path", group.requirementBuildingId);
        Assert.True(group.goButton.Object.IsActiveSelf);

        // no building can help if the player's own level is too low
        group.ShowRequirement([new() { requirementType = EnumType.STATUS, requirementSubType = "LEVEL", value = "9" }]);
        Assert.False(group.goButton.Object.IsActiveSelf);
    }
}
