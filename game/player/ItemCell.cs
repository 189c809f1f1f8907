using Engine;

namespace Vantor.UI;

/// <summary>The entry of one item in a list.</summary>
public class ItemCell : Component;
