namespace Oskel.Transition;

/// <summary>Copies settings from one object to another of the same type.</summary>
public static class ExtensionMethods
{
    /// <summary>Copies position, rotation and scale.</summary>
    public static void CopyValuesFrom(this SceneObject target, SceneObject source)
    {
        target.Position = source.Position;
        target.Rotation = source.Rotation;
        target.LocalScale = source.LocalScale;
    }

    public static void CopyValuesFrom(this AnchoredRect target, AnchoredRect source)
    {
        target.Placement = source.Placement;
        target.Object.CopyValuesFrom(source.Object);
    }

    public static void CopyValuesFrom(this Canvas target, Canvas source)
    {
        target.SortOrder = source.SortOrder;
        target.SizeInUnits = source.SizeInUnits;
    }

    public static void CopyValuesFrom(this LayoutElement target, LayoutElement source)
    {
        target.FlexibleHeight = source.FlexibleHeight;
        target.FlexibleWidth = source.FlexibleWidth;
        target.IgnoresLayout = source.IgnoresLayout;
        target.MinHeight = source.MinHeight;
        target.MinWidth = source.MinWidth;
        target.PreferredHeight = source.PreferredHeight;
        target.PreferredWidth = source.PreferredWidth;
    }

    /// <summary>Gives all marker objects in a list the position, rotation, scale and size of an element.
    /// Replaces null entries with new markers that have the same parent as the element.</summary>
    /// <param name="owner">The object whose name the new markers contain.</param>
    public static void MoveMarkersTo(this SceneObject?[] markers, SceneObject element, SceneObject owner)
    {
        for (var index = 0; index < markers.Length; index++)
        {
            markers[index] ??= new SceneObject($"MoveRef_{index}_{owner.Name}", element.Parent, rect: element.Rect is not null);
            var marker = markers[index]!;
            marker.CopyValuesFrom(element);
            marker.Rect?.CopyValuesFrom(element.Rect!);
        }
    }
}
