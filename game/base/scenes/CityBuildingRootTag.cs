namespace Vantor;

/// <summary>Marks the roots of the city's scene, which are switched off instead of taken down while the player is elsewhere.</summary>
public class CityBuildingRootTag : Component;
