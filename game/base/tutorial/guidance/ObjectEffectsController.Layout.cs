namespace Vantor.Effects;

partial class ObjectEffectsController
{
    /// <summary>
    /// Creates two canvases above all pages: one for the dark overlay with its spotlights, and one for the effects. The objects at which the effects point can
    /// be drawn between these two canvases, where the overlay doesn't darken them.
    /// </summary>
    public static ObjectEffectsController Build(SceneObject owner)
    {
        var focus = FocusHighlightController.Build(Canvas.Create("spotlight", PersistentSystems.SpotlightSortOrder, owner).Object);
        var canvas = Canvas.Create("guidance", PersistentSystems.GuidanceSortOrder, owner);
        return canvas.Object.Add<ObjectEffectsController>(controller =>
        {
            controller.canvas = canvas;
            controller.overlapCosts = new(canvas);
            controller.content = canvas.Object.AddChild("effects").FillParent();
            controller.focusHighlightController = focus;
        });
    }
}
