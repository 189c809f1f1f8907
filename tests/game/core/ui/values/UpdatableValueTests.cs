namespace Tests.Game.Core.Ui.Amounts;

public sealed class UpdatableValueTests : UiTest
{
    /// <summary>The tags around a white number of normal size.</summary>
    const string WhiteStartTags = "<size=+0><color=#FFFFFFFF>", EndTags = "</color></size>";

    int endCount;

    UpdatableValue AddValue(Action<UpdatableValue>? configure = null)
    {
        var text = Screen.AddEmptyText();
        return text.Object.Add<UpdatableValue>(value =>
        {
            value.valueText = text;
            configure?.Invoke(value);
        });
    }

    static float GetTextScale(UpdatableValue value) => value.valueText.Object.LocalScale.X;

    [Fact]
    public void Changed_value_counts_to_the_new_amount_in_larger_coloured_text()
    {
        var value = AddValue();
        value.SetValue(1000);
        Assert.Equal($"{WhiteStartTags}1,000{EndTags}", value.valueText.Content);

        // counts for a second; after half of it, the number is a little below 1,250
        value.SetValue(1500, doFeedback: true, callback: () => endCount++);
        StepWorld(30);
        Assert.Contains($"{FeedbackColor.Color(Theme.GainColour).prefix}1,2", value.valueText.Content);
        Assert.Equal(1.22f, GetTextScale(value)); // larger than usual, as long as the number changes

        // sets another value while the number is still counting up; it must then count from the value before that
        value.SetValue(500, doFeedback: true, callback: () => endCount++);
        StepWorld();
        Assert.Contains($"{FeedbackColor.Color(Theme.LossColour).prefix}1,000", value.valueText.Content);
        StepWorld(65);
        Assert.Equal($"{WhiteStartTags}500{EndTags}", value.valueText.Content);
        Assert.Equal(1f, GetTextScale(value));
        Assert.Equal(1, endCount); // only the second change has reached its end

        // the same value again doesn't count, so it doesn't end either
        value.SetValue(500, doFeedback: true, callback: () => endCount++);
        StepWorld(65);
        Assert.Equal(1, endCount);
    }

    [Theory]
    [InlineData(12, 20, false, $"{WhiteStartTags}12{EndTags}/{WhiteStartTags}20{EndTags}")]
    [InlineData(12, 20, true, $"{WhiteStartTags}12{EndTags}")]
    [InlineData(12, 0, false, $"{WhiteStartTags}12{EndTags}")]
    [InlineData(20, 20, false, "Max")]
    [InlineData(0, 0, false, $"{WhiteStartTags}0{EndTags}")]
    public void Maximum_of_a_value_is_shown_unless_it_is_zero_or_hidden(int amount, int maximum, bool hidesMaximum, string expected)
    {
        var value = AddValue(value =>
        {
            value.showMaxTextWhenMax = true;
            value.hideMaxValue = hidesMaximum;
        });
        value.SetValue(amount, maximum);
        Assert.Equal(expected, value.valueText.Content);
    }

    [Fact]
    public void Simple_value_counts_gradually_to_its_new_amount()
    {
        var shown = new List<int>();
        var text = Screen.AddEmptyText();
        var value = text.Object.Add<UpdatableValueSimple>(value => value.valueText = text);
        value.SetValue(1000);
        for (var step = 0; step < 200; step++)
        {
            StepWorld();
            shown.Add(value.displayedValue);
        }

        // each step adds a twentieth of the remaining difference: 1000 / 20, then 950 / 20
        Assert.Equal(50, shown[0]);
        Assert.Equal(97, shown[1]);
        Assert.Equal(1000, shown[^1]);
        Assert.Equal("1,000", text.Content);

        // a small difference shrinks by one
        value.SetDisplayedValue(3);
        value.SetValue(0);
        StepWorld();
        Assert.Equal(2, value.displayedValue);
    }
}
