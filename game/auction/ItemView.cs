using Engine;
using Vantor.RuntimeData;

namespace Vantor;

/// <summary>One item, trash object or box that stands in a scene.</summary>
public class ItemView : Component
{
    public RuntimeItemData? itemData;
}
