namespace Vantor.RuntimeData;

/// <summary>The container that tells whether the city is playing an animated sequence, such as a construction.</summary>
public class RuntimeCityBuildingDoingFeedbackScriptable : RuntimeScriptable<RuntimeCityDoingFeedbackData>;
