using Engine;

namespace Oskel.Transition;

/// <summary>Copies the settings of one engine object onto another of its kind.</summary>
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
}
