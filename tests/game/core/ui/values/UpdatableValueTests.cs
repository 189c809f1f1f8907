namespace Tests.Game.Core.Ui.Amounts;

public sealed class UpdatableValueTests : UiTest
{
    const string White = "<size=+0><color=#FFFFFFFF>", End = "</color></size>";

    int ends;

    UpdatableValue Add(Action<UpdatableValue>? configure = null)
    {
        var text = Screen.Text("");
        return text.Object.Add<UpdatableValue>(value =>
        {
            value.valueText = text;
            configure?.Invoke(value);
        });
    }

    static float Scale(UpdatableValue value) => value.valueText.Object.LocalScale.X;

    [Fact]
    public void A_value_counts_up_larger_and_coloured_and_settles()
    {
        var value = Add();
        value.SetValue(1000);
        Assert.Equal($"{White}1,000{End}", value.valueText.Content);
        value.SetValue(1500, doFeedback: true, callback: () => ends++);
        Step(30);
        Assert.Contains($"{FeedbackColor.Color(Theme.GainColour).prefix}1,2", value.valueText.Content);
        Assert.Equal(1.22f, Scale(value));
        // sets another value while the number is still counting up; it must then count from the value before that
        value.SetValue(500, doFeedback: true, callback: () => ends++);
        Step();
        Assert.Contains($"{FeedbackColor.Color(Theme.LossColour).prefix}1,000", value.valueText.Content);
        Step(65);
        Assert.Equal(($"{White}500{End}", 1f, 1), (value.valueText.Content, Scale(value), ends));
        value.SetValue(500, doFeedback: true, callback: () => ends++);
        Step(65);
        Assert.Equal(1, ends);
    }

    [Theory]
    [InlineData(12, 20, false, $"{White}12{End}/{White}20{End}")]
    [InlineData(12, 20, true, $"{White}12{End}")]
    [InlineData(12, 0, false, $"{White}12{End}")]
    [InlineData(20, 20, false, "Max")]
    [InlineData(0, 0, false, $"{White}0{End}")]
    public void A_maximum_is_shown_where_there_is_one(int amount, int maximum, bool hidesMaximum, string expected)
    {
        var value = Add(value => (value.showMaxTextWhenMax, value.hideMaxValue) = (true, hidesMaximum));
        value.SetValue(amount, maximum);
        Assert.Equal(expected, value.valueText.Content);
    }

    [Fact]
    public void A_simple_number_closes_in_on_its_value()
    {
        var shown = new List<int>();
        var text = Screen.Text("");
        var value = text.Object.Add<UpdatableValueSimple>(value => value.valueText = text);
        value.SetValue(1000);
        for (var step = 0; step < 200; step++)
        {
            Step();
            shown.Add(value.displayedValue);
        }
        Assert.Equal((50, 97, 1000, "1,000"), (shown[0], shown[1], shown[^1], text.Content));
        value.SetDisplayedValue(3);
        value.SetValue(0);
        Step();
        Assert.Equal(2, value.displayedValue);
    }
}
