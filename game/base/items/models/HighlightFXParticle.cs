namespace Vantor;

/// <summary>A glowing ring on the floor around an item.</summary>
public class HighlightFXParticle : Component
{
    const float RingScale = 1.12f;

    /// <summary>The skins of the ring's model, each with its colour.</summary>
    static readonly (string Skin, Colour Colour)[] ringSkins =
        [.. ModelLibrary.Shared.GetModel("find_ring").SkinNames
            .Select(static skin => (skin, ModelLibrary.Shared.GetModel("find_ring").GetPalette(skin, ModelLook.Normal).Colours[0].Colour))];

    public ModelView ringModel = null!;

    public static readonly PooledTemplate<HighlightFXParticle> Template = new("highlight", static parent =>
    {
        var ringObject = new SceneObject("highlight", parent);
        var ring = ringObject.Add<ModelView>(static view =>
        {
            view.ModelName = "find_ring";
            view.CastsShadow = false;
        });
        return ringObject.Add<HighlightFXParticle>(effect => effect.ringModel = ring);
    });

    /// <summary>Gives the ring the available colour that is nearest to the given colour.</summary>
    public void SetColor(Colour colour) =>
        ringModel.SkinName = ringSkins.MinBy(skin => Vector3.DistanceSquared(new(skin.Colour.R, skin.Colour.G, skin.Colour.B),
            new(colour.R, colour.G, colour.B))).Skin;

    /// <summary>Places the glowing ring around the lower edge of an item, and adapts the ring's size.</summary>
    public void SetShapeScale(ItemView item)
    {
        if (item.GetCollider() is not { } collider)
            return;

        Object.LocalPosition = collider.Centre with { Y = collider.LocalBounds.Min.Y + 0.01f };
        Object.LocalRotation = Quaternion.Identity;
        Object.LocalScale = new(collider.Size.X * RingScale, 1, collider.Size.Z * RingScale);
    }
}
