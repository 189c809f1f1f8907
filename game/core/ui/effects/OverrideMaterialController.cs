namespace Vantor;

/// <summary>Replaces the materials of everything on an object, to show it as locked, disabled or done, and restores them.</summary>
public class OverrideMaterialController : Component
{
    public enum Type
    {
        /// <summary>Graphics of the interface.</summary>
        UI = 0,

        /// <summary>3D models.</summary>
        World = 1,
    }

    public Type type;

    /// <summary>Material that is used if <see cref="SetMaterial"/> gets none.</summary>
    public Material material = Material.Locked;

    /// <summary>Graphics to change. If this and <see cref="renderes"/> are empty, all that the object has.</summary>
    public Graphic[] graphics = [];

    public ModelView[] renderes = [];

    readonly List<(Graphic Graphic, Material? Original, ShineEffect? Shine)> graphicsWithMaterial = [];
    readonly List<(ModelView Renderer, Look Original)> rendererWith = [];

    /// <summary>Finds all graphics or models of the object, including inactive ones.</summary>
    public void FillReferences()
    {
        if (type == Type.UI)
            graphics = [.. Object.GetAllInBranch<Graphic>(withInactive: true)];
        else
            renderes = [.. Object.GetAllInBranch<ModelView>(withInactive: true)];
    }

    public void SetMaterial(Material? other = null)
    {
        Undo();
        if (graphics.Length + renderes.Length == 0)
            FillReferences();
        var shown = other ?? material;
        foreach (var graphic in type == Type.UI ? graphics : [])
        {
            // locked and completed things must not shine
            var shine = graphic.Get<ShineEffect>() is { Enabled: true } one ? one : null;
            graphicsWithMaterial.Add((graphic, graphic.Material, shine));
            graphic.Material = shown;
            shine?.Enabled = false;
        }
        foreach (var renderer in type == Type.World ? renderes : [])
        {
            rendererWith.Add((renderer, renderer.Look));
            renderer.Look = shown.Look;
        }
    }

    public void Undo()
    {
        foreach (var (graphic, original, shine) in graphicsWithMaterial)
        {
            graphic.OrNull()?.Material = original;
            shine.OrNull()?.Enabled = true;
        }
        foreach (var (renderer, original) in rendererWith)
            renderer.OrNull()?.Look = original;
        graphicsWithMaterial.Clear();
        rendererWith.Clear();
    }
}
