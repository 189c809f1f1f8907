namespace Vantor.RuntimeData;

/// <summary>Whether the city plays a sequence (a camera's way, a construction) during which nothing else may start.</summary>
public class RuntimeCityDoingFeedbackData
{
    public bool doingFeedback { get; private set; }

    public void SetDoingFeedback(bool doing)
    {
        doingFeedback = doing;
        Send(new OnCityBuildingDoingFeedbackChanged());
    }
}
