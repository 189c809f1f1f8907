namespace Engine;

/// <summary>A 3D model in the interface. A camera of its own draws it into a texture, and only when something has changed.</summary>
public sealed class LiveModel : Component
{
    readonly Stage stage = new() { HasSky = false, Lighting = Lighting.Studio };
    ITexture? texture;
    SceneObject? place;
    (string, string, string, Look, float, float, int) drawn;

    public ModelLibrary Library { get; set; } = ModelLibrary.Content;

    /// <summary>The width and height of the texture in pixels.</summary>
    public int Size { get; set; } = 256;

    /// <summary>The angle from which the model is seen, in degrees; 0 is its front. The initial angle is that of the model's picture.</summary>
    public float Turn
    {
        get;
        set => (field, swayed, swung) = (value, 0, 0);
    }

    /// <summary>The current angle of the swing in degrees, and its time in seconds.</summary>
    float swayed, swung;

    /// <summary>The angle from above at which the model is seen, in degrees; 0 is level.</summary>
    public float Tilt { get; set; }

    /// <summary>Degrees per second by which the model turns by itself.</summary>
    public float Spin { get; set; }

    /// <summary>How many degrees the model swings to each side while it turns by itself; 0 lets it turn all the way round.</summary>
    public float Sway { get; set; }

    /// <summary>The model that is shown. Its parts, skin and look are set there.</summary>
    public ModelView View { get; private set; } = null!;

    /// <summary>The margin around the model, as a fraction of the texture's size.</summary>
    public float Margin { get; set; } = 0.03f;

    /// <summary>Shows a model that the caller has built, instead of the one from <see cref="ModelName"/>.</summary>
    public void Take(ModelView view)
    {
        view.Enabled = false;
        view.Stage = stage;
        view.Enabled = true;
        (View, place, drawn) = (view, view.Object, default);
    }

    /// <summary>The name of the model to show, seen from the same side as in its picture. Without effect
    /// after <see cref="Take"/>: change <see cref="View"/> then.</summary>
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

    /// <summary>The texture that shows the model; null until it is drawn for the first time.</summary>
    public ITexture? Texture => texture;

    protected internal override void OnCreated()
    {
        // keep a model that the caller has set before this component was created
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
