namespace Vantor.UI.Kit;

/// <summary>What lies behind and over things: patterns, shades, rings.</summary>
public static class Dressing
{
    /// <summary>Paints a ground or an ornament: taps go through it.</summary>
    public static Shape Painted(this SceneObject thing, BoxStyle style) => thing.Add<Shape>(shape =>
    {
        shape.Style = style;
        shape.RaycastTarget = false;
    });

    /// <summary>A picture that is pressed as a whole: it and all that lies on it answer together.</summary>
    public static Button PictureButton(this SceneObject parent, Vector2 size, Action<SceneObject> build, Action? action = null, string name = "picture button")
    {
        var card = parent.Card(Theme.QuietEdge, size, build, name);
        card.Add<Layer>();
        var group = card.Add<ImageGraphicGroup>();
        return card.Add<Button>(button =>
        {
            if (action is not null)
                button.Clicked.Add(action);
            button.Look = state => group.CrossFadeColor(Theme.TintOf(state), 0.1f, ignoreTimeScale: true, useAlpha: true);
        }).Heard();
    }

    static readonly Dictionary<string, Picture?> art = [];

    /// <summary>A painting over the whole of its parent, from the folder "art".</summary>
    public static Image Art(this SceneObject parent, string name) => parent.Child(name).Filling().Add<Image>(image =>
    {
        if (!art.TryGetValue(name, out var picture))
            art[name] = picture = PictureFiles.Load(Path.Combine(ContentFolder.Find("art"), $"{name}.jpg"));
        (image.Picture, image.Style, image.RaycastTarget) = (picture, PictureStyle.Cover, false);
    });

    /// <summary>A pattern of one small picture that drifts behind everything else of its parent.</summary>
    public static OffesetBackground Pattern(this SceneObject parent, string icon, Vector2 tiles, Colour tint, float speed = 0.15f)
    {
        var ground = parent.Child("pattern").Filling();
        ground.SetAsFirstSibling();
        var picture = ground.Picture(Icons.Get(icon), 100);
        picture.Object.Filling();
        picture.Style = PictureStyle.Stretch with { Part = new Box2(Vector2.Zero, tiles) };
        return ground.Add<OffesetBackground>(one =>
        {
            one.bgQuad = picture;
            one.scrollSpeed = speed;
            one.fixedColor = true;
            one.color = tint;
        });
    }

    /// <summary>Beams that turn slowly around the middle, behind what is to shine.</summary>
    /// <param name="reach">From end to end.</param>
    public static Image[] Rays(this SceneObject parent, Colour light, float reach = 1360, int count = 12)
    {
        var rays = parent.Child("rays").Pinned(new(0.5f), new(10));
        rays.Add<Layer>();
        rays.Add<AutoRotate>(static turning =>
        {
            turning.rotation = Vector3.UnitZ;
            turning.speed = 14;
        });
        return [.. Enumerable.Range(0, count).Select(ray =>
        {
            var beam = rays.Icon("glow", reach);
            beam.Object.Pinned(new(0.5f), new(reach));
            beam.Object.LocalAngles = new Vector3(0, 0, ray * 360f / count);
            beam.Style = PictureStyle.Fit with { Filling = FillFrom.Circle };
            beam.Fill = 0.5f / count;
            beam.Tint = light;
            return beam;
        })];
    }

    /// <summary>Shades that close in from both sides.</summary>
    public static Vignette Vignette(this SceneObject parent, float width = 160)
    {
        var home = parent.Child("vignette").Filling();
        home.Add<Layer>();
        var left = Shade("left", 0);
        var right = Shade("right", 1);
        right.Object.LocalScale = new(-1, 1, 1);
        right.Object.Add<CopySizeRectTransform>(copy =>
        {
            copy.referenceRect = left;
            copy.setWidth = true;
            copy.updateSize = true;
        });
        var group = home.Add<CanvasGroup>(static group =>
        {
            group.Alpha = 0;
            group.BlocksRays = false;
        });
        return home.Add<Vignette>(one =>
        {
            one.canvasGroup = group;
            one.sizeControl = left;
            one.shades = [left.Object.Get<Image>()!, right.Object.Get<Image>()!];
            one.secondsToUpdate = 0.35f;
            one.minIntensityMutiplier = 0.5f;
            one.maxIntensityMutiplier = 1.6f;
        });

        Rect Shade(string side, float x)
        {
            var image = home.Picture(Icons.Get("edge_shade"), width);
            image.Object.Name = side;
            image.Style = PictureStyle.Stretch;
            image.Object.Filling();
            image.Rect.AnchorMin = new(x, 0);
            image.Rect.AnchorMax = new(x, 1);
            image.Rect.SizeDelta = new(width, 0);
            image.Rect.Pivot = new(0, 0.5f);
            return image.Rect;
        }
    }

    /// <summary>A ring that spreads from a spot and is gone.</summary>
    public static void Ring(this SceneObject parent, Vector3 place, Colour colour, float size = 120)
    {
        var ring = parent.Child("ring").Pinned(new(0.5f), new(size));
        ring.Position = place;
        ring.Add<Layer>();
        var picture = ring.Icon("ring", size);
        picture.Object.Filling();
        picture.Tint = colour;
        var group = ring.Add<CanvasGroup>(static group => group.BlocksRays = false);
        var animator = ring.Add<Animator>().Add(new("spread", 0.45f)
        {
            Show = share => (ring.LocalScale, group.Alpha) = (new(0.2f + 0.8f * Ease.QuadOut.At(share)), 1 - share),
        });
        ring.Add<EndAnimationDestroy>(end => end.animation = animator);
    }
}
