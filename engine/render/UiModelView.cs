namespace Engine;

/// <summary>Shows a 3D model in the interface. The model is drawn into a texture, and drawn again only when it has changed.</summary>
public sealed class UiModelView : Component
{
    readonly Stage stage = new() { HasSky = false, Lighting = Lighting.Studio };
    ITexture? texture;
    SceneObject? modelObject;
    (string, string, string, Look, float, float, int) drawn;

    public ModelLibrary Library { get; set; } = ModelLibrary.Content;

    /// <summary>The width and height of the texture in pixels.</summary>
    public int Size { get; set; } = 256;

    /// <summary>The angle from which the model is seen, in degrees; 0 is its front. The initial angle is that of the model's picture.</summary>
    public float Turn
    {
        get;
        set => (field, currentSwing, swingSeconds) = (value, 0, 0);
    }

    /// <summary>The current angle of the swing in degrees, and its time in seconds.</summary>
    float currentSwing, swingSeconds;

    /// <summary>The angle from above at which the model is seen, in degrees; 0 is level.</summary>
    public float Tilt { get; set; }

    /// <summary>Degrees per second by which the model turns by itself.</summary>
    public float TurnSpeed { get; set; }

    /// <summary>How many degrees the model swings to each side while it turns by itself; 0 lets it turn all the way round.</summary>
    public float SwingAngle { get; set; }

    /// <summary>The model that is shown. Its parts, skin and look are set there.</summary>
    public ModelView View { get; private set; } = null!;

    /// <summary>The margin around the model, as a fraction of the texture's size.</summary>
    public float Margin { get; set; } = 0.03f;

    /// <summary>Shows a model that the caller has built, instead of the one from <see cref="ModelName"/>.</summary>
    public void ShowExisting(ModelView view)
    {
        view.Enabled = false;
        view.Stage = stage;
        view.Enabled = true;
        (View, modelObject, drawn) = (view, view.Object, default);
    }

    /// <summary>The name of the model to show. At first, it is seen from the same side as in its picture. After <see cref="ShowExisting"/>, this has
    /// no effect: change <see cref="View"/> instead.</summary>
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
        // keeps a model that the caller has set before this component was created
        if (modelObject is not null)
            return;
        modelObject = new SceneObject($"{Object.Name} model");
        View = modelObject.Add<ModelView>(view => (view.Stage, view.Library) = (stage, Library));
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
        if (TurnSpeed == 0)
            return;
        if (SwingAngle == 0)
        {
            Turn = (Turn + TurnSpeed * World.Time.Delta) % 360;
            return;
        }
        var (rest, seconds) = (Turn - currentSwing, swingSeconds + World.Time.Delta);
        var angle = SwingAngle * MathF.Sin(seconds * TurnSpeed / SwingAngle);
        Turn = rest + angle;
        (currentSwing, swingSeconds) = (angle, seconds);
    }

    protected internal override void OnDestroyed()
    {
        modelObject?.Destroy();
        texture?.Dispose();
        texture = null;
    }

    internal void Draw(IDevice device)
    {
        if (View.IsDestroyed)
            return;
        var now = (View.ModelName, View.Skin, View.State, View.Look, Turn, Tilt, modelObject!.PlacementVersion);
        if (texture is not null && now == drawn || View.ModelName.Length == 0)
            return;
        drawn = now;
        texture ??= device.CreateTexture(Size, Size);
        if (Object.Get<TextureImage>() is { } image)
            image.Texture = texture;
        stage.LightRotation = Turn;
        device.Draw(stage, Portrait.Frame(View.Model.GetMesh(View.State), Turn, Tilt, margin: Margin), texture);
    }
}
