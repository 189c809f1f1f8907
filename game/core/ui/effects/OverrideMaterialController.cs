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

    /// <summary>The changed graphics, with their original material, and with the shine effects that were switched off.</summary>
    readonly List<(Graphic Graphic, ColourEffect? Original, ShineEffect? Shine)> graphicsWithMaterial = [];

    /// <summary>The changed 3D models, with their original materials.</summary>
    readonly List<(ModelView Renderer, ModelLook Original)> rendererWith = [];

    /// <summary>Finds all graphics of the object if <see cref="type"/> is UI, otherwise all its 3D models. Inactive ones are included.</summary>
    public void FillReferences()
    {
        if (type == Type.UI)
            graphics = [.. Object.GetAllInBranch<Graphic>(withInactive: true)];
        else
            renderes = [.. Object.GetAllInBranch<ModelView>(withInactive: true)];
    }

    /// <summary>Replaces the materials, until <see cref="Undo"/> restores them.</summary>
    /// <param name="other">The new material. Null stands for <see cref="material"/>.</param>
    public void SetMaterial(ColourEffect? other = null)
    {
        Undo();
        var hasReferences = graphics.Length > 0 || renderes.Length > 0;
        if (!hasReferences)
            FillReferences();

        if (type == Type.UI)
            SetMaterialOfGraphics(other ?? material);
        else
            SetMaterialOfModels(other ?? material);
    }

    /// <summary>Replaces the materials of all graphics, and stores the old ones for <see cref="Undo"/>.</summary>
    void SetMaterialOfGraphics(ColourEffect newMaterial)
    {
        foreach (var graphic in graphics)
        {
            var activeShine = FindActiveShine(graphic);
            graphicsWithMaterial.Add((graphic, Original: graphic.ColourEffect, activeShine));
            graphic.ColourEffect = newMaterial;

            // locked and completed things must not shine
            activeShine?.Enabled = false;
        }
    }

    static ShineEffect? FindActiveShine(Graphic graphic) => graphic.Get<ShineEffect>() is { Enabled: true } shine ? shine : null;

    void SetMaterialOfModels(ColourEffect newMaterial)
    {
        foreach (var renderer in renderes)
        {
            rendererWith.Add((renderer, renderer.Look));
            renderer.Look = newMaterial.Look;
        }
    }

    /// <summary>Restores the original materials.</summary>
    public void Undo()
    {
        foreach (var (graphic, originalMaterial, shine) in graphicsWithMaterial)
        {
            graphic.NullIfDestroyed()?.ColourEffect = originalMaterial;
            shine.NullIfDestroyed()?.Enabled = true;
        }

        graphicsWithMaterial.Clear();

        foreach (var (model, originalLook) in rendererWith)
            model.NullIfDestroyed()?.Look = originalLook;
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
