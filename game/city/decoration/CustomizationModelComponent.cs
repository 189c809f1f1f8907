using Engine;

namespace Vantor;

/// <summary>Marks a building's model that can wear skins.</summary>
public class CustomizationModelComponent : Component;
