namespace Vantor.SettingsData;

/// <summary>Container of the settings for <see cref="UpdatableValue"/>.</summary>
public class SettingsValueFeedback : SettingsScriptable<ValueFeedbackData>
{
    public SettingsValueFeedback()
    {
        EditorData.raiseColor = Theme.GainColour;
        EditorData.decreaseColor = Theme.LossColour;
    }
}
