namespace Oskel.Transition;

/// <summary>Copies settings from one object to another of the same type.</summary>
public static class ExtensionMethods
{
    public static void CopyValuesFrom(this SceneObject target, SceneObject source)
    {
        target.Position = source.Position;
        target.Rotation = source.Rotation;
        target.LocalScale = source.LocalScale;
    }

    public static void CopyValuesFrom(this Rect target, Rect source)
    {
        target.Placement = source.Placement;
        target.Object.CopyValuesFrom(source.Object);
    }

    public static void CopyValuesFrom(this Canvas target, Canvas source) =>
        (target.SortOrder, target.Resolution) = (source.SortOrder, source.Resolution);

    public static void CopyValuesFrom(this LayoutElement target, LayoutElement source)
    {
        target.FlexibleHeight = source.FlexibleHeight;
        target.FlexibleWidth = source.FlexibleWidth;
        target.IgnoresLayout = source.IgnoresLayout;
        target.MinHeight = source.MinHeight;
        target.MinWidth = source.MinWidth;
        target.Height = source.Height;
        target.Width = source.Width;
    }

    /// <summary>Moves the given objects to an element's position. Missing ones are created beside it.</summary>
    public static void MoveMarksTo(this SceneObject?[] marks, SceneObject element, SceneObject owner)
    {
        for (var index = 0; index < marks.Length; index++)
        {
            var mark = marks[index] ??= new SceneObject($"MoveRef_{index}_{owner.Name}", element.Parent, rect: element.Rect is not null);
            mark.CopyValuesFrom(element);
            mark.Rect?.CopyValuesFrom(element.Rect!);
        }
    }
}
