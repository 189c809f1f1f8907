namespace Vantor.RuntimeData;

/// <summary>Holds whether the city plays a sequence.</summary>
public class RuntimeCityBuildingDoingFeedbackScriptable : BaseScriptableObject, IRuntimeScriptable
{
    public RuntimeCityDoingFeedbackData Data = new();

    public void ResetScriptable() => Data = new();
}
