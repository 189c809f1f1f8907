namespace Tests.Game.Core.Ui.Amounts;

public sealed class UpdatableValueTests : UiTest
{
    /// <summary>The tags around a white number of normal size.</summary>
    const string WhiteStartTags = "<size=+0><color=#FFFFFFFF>", EndTags = "</color></size>";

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
        const float normalScale = 1, scaleWhileCounting = 1.22f;
        var gainColourTag = FeedbackColor.Color(Theme.GainColour).prefix;
        var lossColourTag = FeedbackColor.Color(Theme.LossColour).prefix;
        var finishedCount = 0;
        var value = AddValue();
        value.SetValue(1000);
        Assert.Equal($"{WhiteStartTags}1,000{EndTags}", value.valueText.Content);

        // the number counts up for a second; after half of this time, it must be between 1,200 and 1,300
        CountTo(1500);
        StepWorld(30);
        Assert.Contains($"{gainColourTag}1,2", value.valueText.Content);
        Assert.Equal(scaleWhileCounting, GetTextScale(value));

        // the value changes again before the number has reached 1,500; the number must start once more from 1,000, and count down
        CountTo(500);
        StepWorld();
        Assert.Contains($"{lossColourTag}1,000", value.valueText.Content);

        // a second later, the number must have reached its new value, and look as usual
        StepWorld(65);
        Assert.Equal($"{WhiteStartTags}500{EndTags}", value.valueText.Content);
        Assert.Equal(normalScale, GetTextScale(value));
        Assert.Equal(1, finishedCount);

        // the value stays the same, so the number must not count, and therefore not finish, either
        CountTo(500);
        StepWorld(65);
        Assert.Equal(1, finishedCount);

        void CountTo(long newValue) => value.SetValue(newValue, doFeedback: true, callback: () => finishedCount++);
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

        // a maximum of 0 means that there is none
        value.SetValue(amount, maximum);
        Assert.Equal(expected, value.valueText.Content);
    }

    [Fact]
    public void Simple_value_counts_gradually_to_its_new_amount()
    {
        var text = Screen.AddEmptyText();
        var value = text.Object.Add<UpdatableValueSimple>(value => value.valueText = text);

        // each step must add a twentieth of the remaining difference, rounded down
        const int newValue = 1000, firstStep = newValue / 20, secondStep = (newValue - firstStep) / 20;
        value.SetValue(newValue);
        StepWorld();
        Assert.Equal(firstStep, value.displayedValue);
        StepWorld();
        Assert.Equal(firstStep + secondStep, value.displayedValue);

        // after some seconds, the new value must be shown
        StepWorld(198);
        Assert.Equal(newValue, value.displayedValue);
        Assert.Equal("1,000", text.Content);

        // a small difference must shrink by one in each step
        value.SetDisplayedValue(3);
        value.SetValue(0);
        StepWorld();
        Assert.Equal(2, value.displayedValue);
    }
}
