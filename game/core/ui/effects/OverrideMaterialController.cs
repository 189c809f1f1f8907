namespace Vantor;

/// <summary>Replaces the materials of an object's graphics or models, for example to show it as locked, and restores them later.</summary>
public class OverrideMaterialController : Component
{
    public Type type;

    /// <summary>Material that is used if <see cref="SetMaterial"/> gets none.</summary>
    public ColourEffect material = ColourEffect.ForLockedContent;

    /// <summary>The graphics to change if <see cref="type"/> is UI. By default, these are all graphics of the object.</summary>
    public Graphic[] graphics = [];

    public ModelView[] renderes = [];

    readonly List<(Graphic Graphic, ColourEffect? Original, ShineEffect? Shine)> graphicsWithMaterial = [];
    readonly List<(ModelView Renderer, ModelLook Original)> rendererWith = [];

    /// <summary>Finds all graphics of the object if <see cref="type"/> is UI, otherwise all its 3D models. Inactive ones are included.</summary>
    public void FillReferences()
    {
        if (type == Type.UI)
            graphics = [.. Object.GetAllInBranch<Graphic>(withInactive: true)];
        else
            renderes = [.. Object.GetAllInBranch<ModelView>(withInactive: true)];
    }

    public void SetMaterial(ColourEffect? other = null)
    {
        Undo();
        if (graphics.Length + renderes.Length == 0)
            FillReferences();
        var newMaterial = other ?? material;
        foreach (var graphic in type == Type.UI ? graphics : [])
        {
            // the shine effect is switched off, because locked and completed things must not shine
            var shine = graphic.Get<ShineEffect>() is { Enabled: true } one ? one : null;
            graphicsWithMaterial.Add((graphic, graphic.ColourEffect, shine));
            graphic.ColourEffect = newMaterial;
            shine?.Enabled = false;
        }

        foreach (var renderer in type == Type.World ? renderes : [])
        {
            rendererWith.Add((renderer, renderer.Look));
            renderer.Look = newMaterial.Look;
        }
    }

    public void Undo()
    {
        foreach (var (graphic, original, shine) in graphicsWithMaterial)
        {
            graphic.NullIfDestroyed()?.ColourEffect = original;
            shine.NullIfDestroyed()?.Enabled = true;
        }
        foreach (var (renderer, original) in rendererWith)
            renderer.NullIfDestroyed()?.Look = original;
        graphicsWithMaterial.Clear();
        rendererWith.Clear();
    }

    public enum Type
    {
        /// <summary>The component changes graphics of the interface.</summary>
        UI = 0,

        /// <summary>The component changes 3D models.</summary>
        World = 1,
    }
}
