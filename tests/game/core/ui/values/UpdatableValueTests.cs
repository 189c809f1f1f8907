namespace Tests.Game.Core.Ui.Amounts;

public sealed class UpdatableValueTests : UiTest
{
    /// <summary>The tags around a white number of normal size.</summary>
    const string White = "<size=+0><color=#FFFFFFFF>", End = "</color></size>";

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
        Assert.Equal($"{White}1,000{End}", value.valueText.Content);

        // the number counts up for a second; after half of this time, it must be between 1,200 and 1,300
        CountTo(1500);
        StepWorld(30);
        Assert.Contains($"{gainColourTag}1,2", value.valueText.Content);
        Assert.Equal(scaleWhileCounting, GetTextScale(value));

        // the value changes again before the number has reached 1,500; the number must count down from where it is
        CountTo(500);
        StepWorld();
        Assert.Contains($"{lossColourTag}1,2", value.valueText.Content);

        // a second later, the number must have reached its new value, and look as usual
        StepWorld(65);
        Assert.Equal($"{White}500{End}", value.valueText.Content);
        Assert.Equal(normalScale, GetTextScale(value));
        Assert.Equal(1, finishedCount);

        // the value stays the same, so the number must not count, and therefore not finish, either
        CountTo(500);
        StepWorld(65);
        Assert.Equal(1, finishedCount);

        void CountTo(long newValue) => value.SetValue(newValue, doFeedback: true, callback: () => finishedCount++);
    }

    [Theory]
    [InlineData(12, 20, false, $"{White}12{End}/{White}20{End}")]
    [InlineData(12, 20, true, $"{White}12{End}")]
    [InlineData(12, 0, false, $"{White}12{End}")]
    [InlineData(20, 20, false, "Max")]
    [InlineData(0, 0, false, $"{White}0{End}")]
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

        // the first step must add a twentieth of the difference
        const int newValue = 1000, afterFirstStep = newValue / 20;
        value.SetValue(newValue);
        StepWorld();
        Assert.Equal(afterFirstStep, value.displayedValue);

        // the second step must add a twentieth of the remaining difference, rounded down
        const int remainingDifference = newValue - afterFirstStep;
        StepWorld();
        Assert.Equal(afterFirstStep + remainingDifference / 20, value.displayedValue);

        // after some seconds, the new value must be shown
        StepWorld(198);
        Assert.Equal(newValue, value.displayedValue);
        Assert.Equal("1,000", text.Content);

        // if the difference is small, each step must still change the value by one
        value.SetDisplayedValue(3);
        value.SetValue(0);
        StepWorld();
        Assert.Equal(2, value.displayedValue);
    }
}
