namespace Vantor.SettingsData;

/// <summary>Holds how amounts count to a new value.</summary>
public class SettingsValueFeedback : SettingsScriptable<ValueFeedbackData>
{
    public SettingsValueFeedback() => (EditorData.raiseColor, EditorData.decreaseColor) = (Theme.Raised, Theme.Lowered);
}
