using Engine;

namespace Vantor;

/// <summary>One lot of the city.</summary>
public class LotView : Component;
