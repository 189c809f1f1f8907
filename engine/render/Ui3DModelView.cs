namespace Engine;

/// <summary>Shows a 3D model in the interface. The model is drawn into a texture, and drawn again only when it has changed.</summary>
public sealed class Ui3DModelView : Component
{
    readonly RenderScene renderScene = new() { HasSky = false, Lighting = Lighting.Studio };
    ITexture? texture;
    SceneObject? modelObject;
    (string, string, string, ModelLook, float, float, int) drawnState;

    public ModelLibrary Library { get; set; } = ModelLibrary.Shared;

    /// <summary>The width and height of the texture in pixels.</summary>
    public int TextureSize { get; set; } = 256;

    /// <summary>The angle from which the model is seen, in degrees; 0 is its front. At first, it is the angle from which the model's icon is drawn.</summary>
    public float TurnDegrees
    {
        get;
        set => (field, currentSwing, swingSeconds) = (value, 0, 0);
    }

    /// <summary>The angle by which the swing turns the model now, in degrees, and the time since the swing began, in seconds.</summary>
    float currentSwing, swingSeconds;

    /// <summary>The angle from above at which the model is seen, in degrees; 0 is level.</summary>
    public float TiltDegrees { get; set; }

    /// <summary>Degrees per second by which the model turns by itself.</summary>
    public float TurnDegreesPerSecond { get; set; }

    /// <summary>How many degrees the model swings to each side while it turns by itself. If this is 0, the model turns all the way round instead.</summary>
    public float SwingDegrees { get; set; }

    /// <summary>The component that draws the model. Use it to change the model's parts, skin and look.</summary>
    public ModelView ModelView { get; private set; } = null!;

    /// <summary>The margin on each side of the model, as a fraction of the model's visible width or height, whichever is larger.</summary>
    public float Margin { get; set; } = 0.03f;

    /// <summary>Shows a model that the caller has built, instead of the one from <see cref="ModelName"/>.</summary>
    public void ShowExisting(ModelView view)
    {
        view.Enabled = false;
        view.RenderScene = renderScene;
        view.Enabled = true;
        ModelView = view;
        modelObject = view.Object;
        drawnState = default;
    }

    /// <summary>The name of the model to show. Unless the caller sets other angles, the model is seen from the same side as in its icon. After
    /// <see cref="ShowExisting"/>, set the name in <see cref="ModelView"/> instead.</summary>
    public string ModelName
    {
        get;
        set
        {
            field = value;
            if (ModelView is not null)
                ShowModel();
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
        ModelView = modelObject.Add<ModelView>(view => (view.RenderScene, view.Library) = (renderScene, Library));
        if ((TurnDegrees, TiltDegrees) == (0, 0))
            ShowModel();
        else
            ModelView.ModelName = ModelName;
    }

    void ShowModel()
    {
        ModelView.ModelName = ModelName;
        if (ModelName.Length > 0)
            (TurnDegrees, TiltDegrees) = ModelPictureRenderer.GetBestViewDegrees(ModelView.Model);
    }

    protected internal override void OnEnabled() => World.Cameras.Add(this);

    protected internal override void OnDisabled() => World.Cameras.Remove(this);

    protected internal override void OnStep()
    {
        if (TurnDegreesPerSecond == 0)
            return;

        if (SwingDegrees == 0)
        {
            TurnDegrees = (TurnDegrees + TurnDegreesPerSecond * World.Time.DeltaSeconds) % 360;
            return;
        }

        var rest = TurnDegrees - currentSwing;
        var seconds = swingSeconds + World.Time.DeltaSeconds;
        var angle = SwingDegrees * MathF.Sin(seconds * TurnDegreesPerSecond / SwingDegrees);
        TurnDegrees = rest + angle;
        currentSwing = angle;
        swingSeconds = seconds;
    }

    protected internal override void OnDestroyed()
    {
        modelObject?.Destroy();
        texture?.Dispose();
        texture = null;
    }

    internal void Draw(IDevice device)
    {
        if (ModelView.IsDestroyed)
            return;

        var now = (ModelView.ModelName, ModelView.SkinName, ModelView.ModelStateName,
            ModelView.Look, TurnDegrees, TiltDegrees, modelObject!.PlacementChangeCount);
        if (texture is not null && now == drawnState || ModelView.ModelName.Length == 0)
            return;

        drawnState = now;
        texture ??= device.CreateTexture(TextureSize, TextureSize);
        if (Object.Get<TextureImage>() is { } image)
            image.Texture = texture;
        renderScene.SunTurnDegrees = TurnDegrees;
        device.Draw(renderScene,
            ModelPictureRenderer.CreateViewOfMesh(ModelView.Model.GetMesh(ModelView.ModelStateName), TurnDegrees, TiltDegrees, margin: Margin), texture);
    }
}
