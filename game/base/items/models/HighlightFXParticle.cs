namespace Vantor;

/// <summary>A glowing ring on the floor around an item.</summary>
public class HighlightFXParticle : Component
{
    /// <summary>The scale of the ring around an item that is 1 metre wide.</summary>
    const float ScalePerMetre = 1.12f;
    const float GrowSeconds = 0.35f;

    /// <summary>The outer diameter of the ring's model in metres.</summary>
    const float RingDiameter = 1.11f;

    const string RingModelName = "find_ring";

    /// <summary>The skins of the ring's model, each with its colour.</summary>
    static readonly (string Skin, Colour Colour)[] ringSkins = GetRingSkins();

    public ModelView ringModel = null!;

    public static readonly PooledTemplate<HighlightFXParticle> Template = new("highlight", static parent =>
    {
        var ringObject = new SceneObject("highlight", parent);
        var ring = ringObject.Add<ModelView>(static view =>
        {
            view.ModelName = RingModelName;
            view.CastsShadow = false;
        });
        return ringObject.Add<HighlightFXParticle>(effect => effect.ringModel = ring);
    });

    static (string Skin, Colour Colour)[] GetRingSkins()
    {
        var model = ModelLibrary.Shared.GetModel(RingModelName);
        return [.. model.SkinNames.Select(skin => (skin, model.GetPalette(skin, ModelLook.Normal).Colours[0].Colour))];
    }

    /// <summary>Gives the ring the available colour that is nearest to the given colour.</summary>
    public void SetColor(Colour colour)
    {
        var nearestSkin = ringSkins.MinBy(skin => Vector3.DistanceSquared(ToVector(skin.Colour), ToVector(colour)));
        ringModel.SkinName = nearestSkin.Skin;
    }

    static Vector3 ToVector(Colour colour) => new(colour.R, colour.G, colour.B);

    /// <summary>Lets a ring that has just been placed around an item grow from the item's middle.</summary>
    public void Grow()
    {
        var fullScale = Object.LocalScale;
        Object.LocalScale = fullScale with { X = 0.01f, Z = 0.01f };
        World.Tweens.Kill(Object);
        Object.TweenScale(fullScale, GrowSeconds, Ease.BackOut);
    }

    /// <summary>Moves the ring to the lower edge of an item, and makes the ring a little larger than the item.</summary>
    public void SurroundItem(ItemView item) => SetShapeScale(item);

    /// <summary>Moves the ring to the lower edge of an item, and makes the ring a little larger than the item.</summary>
    public void SetShapeScale(ItemView item)
    {
        var collider = item.GetCollider();
        if (collider is null)
            return;

        // a little above the floor, so that the floor doesn't cover the ring
        const float metresAboveFloor = 0.01f;
        Object.LocalPosition = collider.Centre with { Y = collider.LocalBounds.Min.Y + metresAboveFloor };
        Object.LocalRotation = Quaternion.Identity;

        var scaleX = collider.Size.X * ScalePerMetre;
        var scaleZ = collider.Size.Z * ScalePerMetre;

        // if the item lies on another one, the ring must fit on the top of that one
        var itemBelow = item.stackParent;
        var top = itemBelow?.Object.Find(ItemModelFactory.TopSpace)?.Get<BoxCollider>();
        if (itemBelow is not null && top is not null)
        {
            // how large the top is, and how large the ring is with scale 1. The ring is a part of the item, so the item's scale also enlarges it
            var topMetres = top.Size * itemBelow.Object.LocalScale;
            var unscaledRingMetres = RingDiameter * item.Object.LocalScale;
            var maxScale = topMetres / unscaledRingMetres;
            scaleX = MathF.Min(scaleX, maxScale.X);
            scaleZ = MathF.Min(scaleZ, maxScale.Z);
        }

        Object.LocalScale = new(scaleX, 1, scaleZ);
    }
}
