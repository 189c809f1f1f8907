using Engine;

namespace Vantor;

/// <summary>Something besides the buildings that can be tapped in the city.</summary>
public abstract class BaseCityObjectComponent : Component;
