namespace Vantor.RuntimeData;

/// <summary>Holds whether the city is playing an animated sequence, such as a construction.</summary>
public class RuntimeCityBuildingDoingFeedbackScriptable : RuntimeScriptable<RuntimeCityDoingFeedbackData>;
