using System.Runtime.CompilerServices;

namespace Vantor.RuntimeData;

/// <summary>Whether the city is playing a sequence, such as a camera movement or a construction. Taps are ignored meanwhile.</summary>
public class RuntimeCityDoingFeedbackData
{
    public bool doingFeedback { get; private set; }

    /// <summary>Name of the method that started the last sequence, for error messages.</summary>
    public string startedBy { get; private set; } = "";

    public void SetDoingFeedback(bool doing, [CallerMemberName] string caller = "")
    {
        (doingFeedback, startedBy) = (doing, doing ? caller : startedBy);
        Send(new OnCityBuildingDoingFeedbackChanged());
    }
}
