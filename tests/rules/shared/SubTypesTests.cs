namespace Tests.Rules.Shared;

public sealed class SubTypesTests
{
    [Theory]
    [InlineData(EnumType.CURRENCY, "HC", CurrencyType.HC)]
    [InlineData(EnumType.CURRENCY, "hc", CurrencyType.NONE)] // the name must be in capital letters
    [InlineData(EnumType.CURRENCY, "3", CurrencyType.HC)] // the number of this currency
    [InlineData(EnumType.CURRENCY, "999", CurrencyType.NONE)] // no currency has this number
    [InlineData(EnumType.CURRENCY, null, CurrencyType.NONE)]
    [InlineData(EnumType.ITEM, "lamp", CurrencyType.ITEM)]
    [InlineData(EnumType.MYSTERY_BOX, "SC", CurrencyType.MYSTERY_BOX)]
    public void Currency_is_parsed_by_name_except_for_items_and_mystery_boxes(EnumType kind, string? subType, CurrencyType expectedCurrency)
    {
        var costFromSettings = new CostDataWithString { currencyType = kind, currencySubType = subType };
        Assert.Equal(expectedCurrency, new CostData(costFromSettings).currencySubType);
    }

    [Fact]
    public void Requirement_value_is_parsed_as_a_number_or_UTC_date()
    {
        var levelRequirement = new RequirementData(new() { requirementType = EnumType.STATUS, requirementSubType = "LEVEL", value = "12" });
        Assert.Equal(RequirementsType.LEVEL, levelRequirement.requirementSubType);
        Assert.Equal(12, levelRequirement.GetIntValue());

        // 10 o'clock in a time zone two hours ahead of UTC
        var dateRequirement = new RequirementData { value = "2024-05-01T10:00:00+02:00" };
        Assert.Equal(new DateTime(2024, 5, 1, 8, 0, 0, DateTimeKind.Utc), dateRequirement.GetDateTimeValue());
    }
}
