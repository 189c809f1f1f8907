namespace Tests.Rules.Shared;

public sealed class SubTypesTests
{
    [Theory]
    [InlineData(EnumType.CURRENCY, "HC", CurrencyType.HC)]
    [InlineData(EnumType.CURRENCY, "hc", CurrencyType.NONE)]
    [InlineData(EnumType.CURRENCY, "3", CurrencyType.HC)]
    [InlineData(EnumType.CURRENCY, "999", CurrencyType.NONE)]
    [InlineData(EnumType.CURRENCY, null, CurrencyType.NONE)]
    [InlineData(EnumType.ITEM, "lamp", CurrencyType.ITEM)]
    [InlineData(EnumType.MYSTERY_BOX, "SC", CurrencyType.MYSTERY_BOX)]
    public void A_currency_is_known_by_its_name_unless_an_id_stands_there(EnumType kind, string? name, CurrencyType expected) =>
        Assert.Equal(expected, new CostData(new CostDataWithString { currencyType = kind, currencySubType = name }).currencySubType);

    [Fact]
    public void A_requirement_reads_its_value()
    {
        var level = new RequirementData(new() { requirementType = EnumType.STATUS, requirementSubType = "LEVEL", value = "12" });
        Assert.Equal((RequirementsType.LEVEL, 12), (level.requirementSubType, level.GetIntValue()));
        Assert.Equal(
            new DateTime(2024, 5, 1, 8, 0, 0, DateTimeKind.Utc),
            new RequirementData { value = "2024-05-01T10:00:00+02:00" }.GetDateTimeValue());
    }
}
