namespace Vantor;

/// <summary>Marks the root objects of the city's scene. They are deactivated instead of destroyed while the player is in another scene.</summary>
public class CityBuildingRootTag : Component;
