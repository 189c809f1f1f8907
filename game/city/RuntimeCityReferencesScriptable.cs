namespace Vantor.RuntimeData;

/// <summary>Holds the registry of the city's scene.</summary>
public class RuntimeCityReferencesScriptable : RuntimeScriptable<CityReferencesData>;
