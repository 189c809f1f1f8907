using System.Runtime.CompilerServices;

namespace Vantor.RuntimeData;

/// <summary>
/// Tells whether the city is playing an animated sequence, such as a camera movement or a construction. The city ignores taps during a sequence.
/// </summary>
public class RuntimeCityDoingFeedbackData
{
    public bool doingFeedback { get; private set; }

    /// <summary>The name of the method that started the last animated sequence, for error messages.</summary>
    public string startedByMethod { get; private set; } = "";

    public void SetDoingFeedback(bool doing, [CallerMemberName] string caller = "")
    {
        doingFeedback = doing;
        startedByMethod = doing ? caller : startedByMethod;
        Send(new OnCityBuildingDoingFeedbackChanged());
    }
}
