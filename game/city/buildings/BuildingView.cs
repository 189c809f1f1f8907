using Engine;

namespace Vantor;

/// <summary>One building that stands in the city.</summary>
public class BuildingView : Component;
