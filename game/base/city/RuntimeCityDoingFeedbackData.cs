using System.Runtime.CompilerServices;

namespace Vantor.RuntimeData;

/// <summary>Whether the city plays a sequence (a camera's way, a construction) during which nothing else may start.</summary>
public class RuntimeCityDoingFeedbackData
{
    public bool doingFeedback { get; private set; }

    /// <summary>What has marked the city as busy last.</summary>
    public string begunBy { get; private set; } = "";

    public void SetDoingFeedback(bool doing, [CallerMemberName] string caller = "")
    {
        (doingFeedback, begunBy) = (doing, doing ? caller : begunBy);
        Send(new OnCityBuildingDoingFeedbackChanged());
    }
}
