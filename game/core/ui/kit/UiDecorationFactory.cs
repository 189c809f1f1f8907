namespace Vantor.UI.Kit;

/// <summary>Creates decorations such as backgrounds, patterns and light rays.</summary>
public static class UiDecorationFactory
{
    /// <summary>Draws a background behind the children of an object. The background doesn't catch taps.</summary>
    public static BoxGraphic AddBackground(this SceneObject target, BoxStyle style) => target.Add<BoxGraphic>(shape =>
    {
        shape.Style = style;
        shape.CatchesTouches = false;
    });

    /// <summary>Creates a card that is a button. All pictures and texts on it change their colour when it is pressed.</summary>
    public static Button AddPictureButton(this SceneObject parent, Vector2 size, Action<SceneObject> buildContent,
        Action? onClick = null, string name = "picture button")
    {
        var card = parent.AddCard(Theme.NeutralEdge, size, buildContent, name);
        card.Add<CachedUiLayer>();
        var group = card.Add<ImageGraphicGroup>();
        return card.Add<Button>(button =>
        {
            if (onClick is not null)
                button.Clicked.Add(onClick);
            button.StateChanged = state =>
                group.CrossFadeColour(Theme.GetPictureButtonTint(state), duration: 0.1f, ignoreTimeScale: true, useAlpha: true);
        }).AddClickSound();
    }

    static readonly Dictionary<string, Picture?> loadedPictures = [];

    /// <summary>Covers the whole parent with a picture from the folder "art".</summary>
    public static Image AddBackgroundPicture(this SceneObject parent, string pictureName)
    {
        var background = parent.AddChild(pictureName).FillParent();
        return background.Add<Image>(image =>
        {
            image.Picture = GetArtPicture(pictureName);
            image.Style = PictureStyle.Cover;
            image.CatchesTouches = false;
        });
    }

    static Picture? GetArtPicture(string name)
    {
        if (loadedPictures.TryGetValue(name, out var loadedPicture))
            return loadedPicture;

        var picture = PictureFiles.Load(Path.Combine(ContentFolder.GetSubfolderPath("art"), $"{name}.jpg"));
        loadedPictures[name] = picture;
        return picture;
    }

    /// <summary>Creates a background in which one small icon is repeated and moves slowly.</summary>
    /// <param name="tileCounts">How often the icon is repeated horizontally and vertically.</param>
    /// <param name="speed">How many icons the pattern moves to the left and down in one second.</param>
    public static OffesetBackground AddMovingPattern(this SceneObject parent, string icon, Vector2 tileCounts, Colour tint, float speed = 0.15f)
    {
        var pattern = parent.AddChild("pattern").FillParent();
        pattern.SetAsFirstSibling();

        var picture = pattern.AddIcon(icon);
        picture.FillParent();

        // the visible part is several times as large as the picture, which is therefore repeated
        picture.Style = PictureStyle.Stretch with { VisiblePart = new Box2(Vector2.Zero, tileCounts) };

        return pattern.Add<OffesetBackground>(background =>
        {
            background.bgQuad = picture;
            background.scrollSpeed = speed;
            background.fixedColor = true;
            background.color = tint;
        });
    }

    /// <summary>Creates light rays that rotate slowly around the parent's centre.</summary>
    /// <param name="diameter">Diameter of the circle that the rays reach.</param>
    public static Image[] AddLightRays(this SceneObject parent, Colour colour, float diameter = 1360, int count = 12)
    {
        var rays = parent.AddChild("rays").PinAt(Anchor.Centre, size: new(10));
        rays.Add<CachedUiLayer>();
        rays.Add<AutoRotate>(static turning =>
        {
            turning.rotation = Vector3.UnitZ;
            turning.speed = 14;
            turning.isSynchronized = true;
        });
        return [.. Enumerable.Range(0, count).Select(AddRay)];

        Image AddRay(int index)
        {
            var ray = rays.AddIcon("glow", diameter);
            ray.PinAt(Anchor.Centre, size: new(diameter));
            ray.Object.LocalEulerAngles = new Vector3(0, 0, index * 360f / count);

            // shows a slice of the round glow, and leaves a gap of the same width before the next ray
            ray.Style = PictureStyle.Fit with { PartialFillDirection = FillDirection.Circle };
            ray.FillFraction = 0.5f / count;
            ray.Tint = colour;
            return ray;
        }
    }

    /// <summary>Creates shadows that grow from the left and right edges of the screen. They are invisible until the intensity of the returned
    /// component is set.</summary>
    /// <param name="width">The width of each shadow at the start.</param>
    public static Vignette AddVignette(this SceneObject parent, float width = 160)
    {
        var container = parent.AddChild("vignette").FillParent();
        container.Add<CachedUiLayer>();

        // the right shadow always has the same width as the left one
        var left = AddShadow(container, "left", width, isAtRightEdge: false);
        var right = AddShadow(container, "right", width, isAtRightEdge: true);
        right.Object.Add<CopySizeRectTransform>(copy =>
        {
            copy.referenceRect = left;
            copy.setWidth = true;
            copy.updateSize = true;
        });

        var group = container.Add<CanvasGroup>(static group =>
        {
            group.Alpha = 0;
            group.CatchesTouches = false;
        });
        return container.Add<Vignette>(vignette =>
        {
            vignette.canvasGroup = group;
            vignette.sizeControl = left;
            vignette.edgeImages = [left.Object.Get<Image>()!, right.Object.Get<Image>()!];
            vignette.secondsToUpdate = 0.35f;
            vignette.minIntensityMutiplier = 0.5f;
            vignette.maxIntensityMutiplier = 1.6f;
        });
    }

    /// <summary>Adds a shadow over the full height of the screen, at its left or right edge.</summary>
    static AnchoredRect AddShadow(SceneObject container, string name, float width, bool isAtRightEdge)
    {
        var image = container.AddIcon("edge_shade", width);
        image.Object.Name = name;
        image.Style = PictureStyle.Stretch;
        image.FillParent();

        // extends from the edge to the right
        var edge = isAtRightEdge ? 1 : 0;
        image.Rect.AnchorMin = new(edge, 0);
        image.Rect.AnchorMax = new(edge, 1);
        image.Rect.SizeDelta = new(width, 0);
        image.Rect.Pivot = new(0, 0.5f);

        // the mirrored shadow extends to the left instead
        if (isAtRightEdge)
            image.Object.LocalScale = new(-1, 1, 1);
        return image.Rect;
    }

    /// <summary>Shows a ring that grows, fades out and is then destroyed.</summary>
    /// <param name="position">The centre of the ring, in world coordinates.</param>
    /// <param name="diameter">The diameter at the end.</param>
    public static void PlayRingEffect(this SceneObject parent, Vector3 position, Colour colour, float diameter = 120)
    {
        var ring = parent.AddChild("ring").PinAt(Anchor.Centre, size: new(diameter));
        ring.Position = position;
        ring.Add<CachedUiLayer>();

        var picture = ring.AddIcon("ring", diameter);
        picture.FillParent();
        picture.Tint = colour;
        var group = ring.Add<CanvasGroup>(static group => group.CatchesTouches = false);
        var animator = ring.Add<Animator>().AddState(new("spread", 0.45f) { ShowAtProgress = ShowSpread });
        ring.Add<EndAnimationDestroy>(end => end.animation = animator);

        void ShowSpread(float progress)
        {
            const float startScale = 0.2f;
            ring.LocalScale = new(startScale + (1 - startScale) * Ease.QuadOut.GetProgress(progress));
            group.Alpha = 1 - progress;
        }
    }
}
