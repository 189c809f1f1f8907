namespace Vantor;

/// <summary>Makes everything on an object look locked, disabled or done, and restores it.</summary>
public class OverrideMaterialController : Component
{
    public enum Type
    {
        /// <summary>What is seen of the interface.</summary>
        UI = 0,

        /// <summary>Models of the world.</summary>
        World = 1,
    }

    public Type type;

    /// <summary>Taken when no other is asked for.</summary>
    public Material material = Material.Locked;

    /// <summary>What is changed; all that stands on the object unless the layout names some.</summary>
    public Graphic[] graphics = [];

    public ModelView[] renderes = [];

    readonly List<(Graphic Graphic, Material? Original, ShineEffect? Shine)> graphicsWithMaterial = [];
    readonly List<(ModelView Renderer, Look Original)> rendererWith = [];

    /// <summary>Collects what stands on the object now, also what is switched off.</summary>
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
            // what is locked or done does not shine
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
            graphic.OrNone()?.Material = original;
            shine.OrNone()?.Enabled = true;
        }
        foreach (var (renderer, original) in rendererWith)
            renderer.OrNone()?.Look = original;
        graphicsWithMaterial.Clear();
        rendererWith.Clear();
    }
}
