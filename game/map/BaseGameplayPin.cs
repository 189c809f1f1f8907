using Engine;

namespace Vantor;

/// <summary>One pin on the world map.</summary>
public class BaseGameplayPin : Component;
