namespace Tests.Rules.Json;

public sealed class GameJsonTests
{
    [Fact]
    public void Enums_are_written_as_numbers_unless_marked_with_SerializedByName()
    {
        // only PinGameplayState is marked; the keys of a dictionary are names in any case
        var sample = new Sample { plain = NumberedValue.Second, state = PinGameplayState.ENABLED, counts = { [EndpointType.GetAuction] = 3 } };
        var json = GameJson.Serialize(sample);
        Assert.Equal("""{"plain":1,"state":"ENABLED","counts":{"GetAuction":3}}""", json);

        // the values must survive the conversion back
        Assert.Equal(json, GameJson.Serialize(GameJson.Deserialize<Sample>(json)));
    }

    [Theory]
    [InlineData("\"BLOCKED\"", PinGameplayState.BLOCKED)]
    [InlineData("2", PinGameplayState.ENABLED)]
    [InlineData("\"\"", PinGameplayState.NONE)]
    [InlineData("\"of a later version\"", PinGameplayState.NONE)]
    [InlineData("null", PinGameplayState.NONE)]
    [InlineData("{\"a\":[1]}", PinGameplayState.NONE)]
    public void Unknown_value_of_a_SerializedByName_enum_becomes_its_fallback(string json, PinGameplayState expected)
    {
        // the value after it must still be read correctly
        var values = GameJson.Deserialize<PinGameplayState[]>($"[{json},0]");
        Assert.Equal([expected, PinGameplayState.DISABLED], values);
    }

    [Fact]
    public void Unknown_name_of_an_enum_without_a_fallback_throws_an_exception() =>
        Assert.Throws<JsonException>(() => GameJson.Deserialize<NumberedValue>("\"Third\""));

    [Theory]
    [InlineData("gold")]
    [InlineData("money")]
    [InlineData("coins")]
    public void A_renamed_field_reads_what_was_stored_under_its_earlier_names(string name)
    {
        var record = GameJson.Deserialize<RecordWithRenamedField>($"{{\"{name}\":7}}");
        Assert.Equal("""{"coins":7}""", GameJson.Serialize(record));
    }

    enum NumberedValue { First, Second }

    sealed class Sample
    {
        public NumberedValue plain;
        public PinGameplayState? state;
        public Dictionary<EndpointType, int> counts = [];
    }

    sealed class RecordWithRenamedField
    {
        [FormerName("money"), FormerName("gold")]
        public int coins = 1;
    }
}
