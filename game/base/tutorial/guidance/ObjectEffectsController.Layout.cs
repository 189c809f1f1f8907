namespace Vantor.Effects;

partial class ObjectEffectsController
{
    /// <summary>Two layers above the pages of all scenes: the dark with its light spots, and what points at things. Between them lies what is lifted out of the dark.</summary>
    public static ObjectEffectsController Build(SceneObject owner)
    {
        var focus = FocusHighlightController.Build(Canvas.Create("spotlight", LastingSystems.SpotlightOrder, owner).Object);
        var canvas = Canvas.Create("guidance", LastingSystems.GuidanceOrder, owner);
        return canvas.Object.Add<ObjectEffectsController>(one =>
        {
            (one.canvas, one.surroundings) = (canvas, new(canvas));
            one.content = canvas.Object.Child("effects").Filling();
            one.focusHighlightController = focus;
        });
    }
}
