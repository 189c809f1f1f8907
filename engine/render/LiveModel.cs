namespace Engine;

/// <summary>Shows a model inside a widget, drawn by a camera of its own that frames it. It is drawn again only when something about it changed.</summary>
public sealed class LiveModel : Component
{
    readonly Stage stage = new() { HasSky = false, Lighting = Lighting.Studio };
    ITexture? texture;
    SceneObject? place;
    (string, string, string, Look, float, float, int) drawn;

    public ModelLibrary Library { get; set; } = ModelLibrary.Content;

    /// <summary>Side of its picture in pixels.</summary>
    public int Size { get; set; } = 256;

    /// <summary>Degrees from which the model is seen: its front is at 0. It starts where its picture is taken from.</summary>
    public float Turn
    {
        get;
        set => (field, swayed, swung) = (value, 0, 0);
    }

    /// <summary>How far it has swung from where it rests, in degrees, and how long it has done so.</summary>
    float swayed, swung;

    /// <summary>Degrees from which it is looked down on.</summary>
    public float Tilt { get; set; }

    /// <summary>Degrees a second by which it turns on its own.</summary>
    public float Spin { get; set; }

    /// <summary>Degrees to each side beyond which it swings back; 0 lets it turn all the way round.</summary>
    public float Sway { get; set; }

    /// <summary>What it shows; parts, skin and look are set there.</summary>
    public ModelView View { get; private set; } = null!;

    /// <summary>Free room around the model, as a share of the picture.</summary>
    public float Margin { get; set; } = 0.03f;

    /// <summary>Shows a model that somebody else has built, in place of its own.</summary>
    public void Take(ModelView view)
    {
        view.Enabled = false;
        view.Stage = stage;
        view.Enabled = true;
        (View, place, drawn) = (view, view.Object, default);
    }

    /// <summary>The model of its own, seen from where its picture is taken. One that somebody else has built is changed at <see cref="View"/>.</summary>
    public string ModelName
    {
        get;
        set
        {
            field = value;
            if (View is not null)
                Show();
        }
    } = "";

    /// <summary>What the widget shows; null until the first picture.</summary>
    public ITexture? Texture => texture;

    protected internal override void OnCreated()
    {
        // one that was taken while the screen was being built stays
        if (place is not null)
            return;
        place = new SceneObject($"{Object.Name} model");
        View = place.Add<ModelView>(view => (view.Stage, view.Library) = (stage, Library));
        if ((Turn, Tilt) == (0, 0))
            Show();
        else
            View.ModelName = ModelName;
    }

    void Show()
    {
        View.ModelName = ModelName;
        if (ModelName.Length > 0)
            (Turn, Tilt) = Portrait.FindView(View.Model);
    }

    protected internal override void OnEnabled() => World.Cameras.Add(this);

    protected internal override void OnDisabled() => World.Cameras.Remove(this);

    protected internal override void OnStep()
    {
        if (Spin == 0)
            return;
        if (Sway == 0)
        {
            Turn = (Turn + Spin * World.Time.Delta) % 360;
            return;
        }
        var (rest, seconds) = (Turn - swayed, swung + World.Time.Delta);
        var angle = Sway * MathF.Sin(seconds * Spin / Sway);
        Turn = rest + angle;
        (swayed, swung) = (angle, seconds);
    }

    protected internal override void OnDestroyed()
    {
        place?.Destroy();
        texture?.Dispose();
        texture = null;
    }

    internal void Draw(IDevice device)
    {
        if (View.IsDestroyed)
            return;
        var now = (View.ModelName, View.Skin, View.State, View.Look, Turn, Tilt, place!.PlacementVersion);
        if (texture is not null && now == drawn || View.ModelName.Length == 0)
            return;
        drawn = now;
        texture ??= device.CreateTexture(Size, Size);
        if (Object.Get<LiveImage>() is { } image)
            image.Texture = texture;
        stage.LightTurn = Turn;
        device.Draw(stage, Portrait.Frame(View.Model.GetMesh(View.State), Turn, Tilt, margin: Margin), texture);
    }
}
