namespace Vantor.RuntimeData;

/// <summary>Holds whether the city plays a sequence.</summary>
public class RuntimeCityBuildingDoingFeedbackScriptable : RuntimeScriptable<RuntimeCityDoingFeedbackData>;
