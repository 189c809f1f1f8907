namespace Vantor.Effects;

partial class ObjectEffectsController
{
    /// <summary>
    /// Creates two canvases above all pages: one for the dark overlay with its spotlights, one for the effects. Objects that are lifted out of the dark lie
    /// between them.
    /// </summary>
    public static ObjectEffectsController Build(SceneObject owner)
    {
        var focus = FocusHighlightController.Build(Canvas.Create("spotlight", PersistentSystems.SpotlightOrder, owner).Object);
        var canvas = Canvas.Create("guidance", PersistentSystems.GuidanceOrder, owner);
        return canvas.Object.Add<ObjectEffectsController>(one =>
        {
            (one.canvas, one.coverCosts) = (canvas, new(canvas));
            one.content = canvas.Object.Child("effects").FillParent();
            one.focusHighlightController = focus;
        });
    }
}
