namespace Engine;

/// <summary>Shows a 3D model in the interface. The model is drawn into a texture, and drawn again only when it has changed.</summary>
public sealed class Ui3DModelView : Component
{
    readonly RenderScene renderScene = new() { HasSky = false, Lighting = Lighting.Studio };
    SceneObject? modelObject;
    ITexture? texture;

    /// <summary>What the texture shows.</summary>
    VisibleState drawnState;

    float turnDegrees;

    /// <summary>The angle by which the swing turns the model now.</summary>
    float currentSwingDegrees;

    /// <summary>The time since the swing began.</summary>
    float swingSeconds;

    public ModelLibrary Library { get; set; } = ModelLibrary.Shared;

    /// <summary>The width and height of the texture in pixels.</summary>
    public int TextureSize { get; set; } = 256;

    /// <summary>The angle from which the model is seen, in degrees; 0 is its front. At first, it is the angle from which the model's icon is drawn. Setting it
    /// starts a new swing from there.</summary>
    public float TurnDegrees
    {
        get => turnDegrees;
        set
        {
            turnDegrees = value;
            currentSwingDegrees = 0;
            swingSeconds = 0;
        }
    }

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

    /// <summary>The state of the model that fills the picture. Other states are then shown at the same scale. Null lets each state fill the picture.</summary>
    public string? FillingStateName { get; set; }

    /// <summary>The name of the model to show. Unless the caller sets other angles, the model is seen from the same side as in its icon. After
    /// <see cref="ShowExisting"/>, set the name in <see cref="ModelView"/> instead.</summary>
    public string ModelName
    {
        get;
        set
        {
            field = value;
            if (ModelView is null)
                return;

            ModelView.ModelName = value;
            TurnToBestSide();
        }
    } = "";

    /// <summary>The texture that shows the model; null until it is drawn for the first time.</summary>
    public ITexture? Texture => texture;

    /// <summary>Shows a model that the caller has built, instead of the one from <see cref="ModelName"/>.</summary>
    public void ShowExisting(ModelView view)
    {
        // the model leaves its 3D scene when it is disabled, and enters the new one when it is enabled
        view.Enabled = false;
        view.RenderScene = renderScene;
        view.Enabled = true;

        ModelView = view;
        modelObject = view.Object;

        // the texture doesn't show this model yet
        drawnState = default;
    }

    protected internal override void OnCreated()
    {
        var hasExistingModel = modelObject is not null;
        if (hasExistingModel)
            return;

        modelObject = new SceneObject($"{Object.Name} model");

        // this component may stay longer than the active scene, to which new objects belong
        modelObject.MoveTo(Object.Scene);
        ModelView = modelObject.Add<ModelView>(view =>
        {
            view.RenderScene = renderScene;
            view.Library = Library;
        });

        ModelView.ModelName = ModelName;
        var hasCallerSetAngles = TurnDegrees != 0 || TiltDegrees != 0;
        if (!hasCallerSetAngles)
            TurnToBestSide();
    }

    /// <summary>Sets the angles from which the model's icon is drawn.</summary>
    void TurnToBestSide()
    {
        if (ModelName.Length > 0)
            (TurnDegrees, TiltDegrees) = ModelPictureRenderer.GetBestViewDegrees(ModelView.Model);
    }

    /// <summary>Turns the model to the same angle as the model of another view, and continues the swing from there.</summary>
    public void ContinueSwingOf(Ui3DModelView other)
    {
        turnDegrees = other.turnDegrees;
        currentSwingDegrees = other.currentSwingDegrees;
        swingSeconds = other.swingSeconds;
        TiltDegrees = other.TiltDegrees;
    }

    protected internal override void OnEnabled() => World.Cameras.Add(this);

    protected internal override void OnDisabled() => World.Cameras.Remove(this);

    protected internal override void OnStep()
    {
        if (TurnDegreesPerSecond == 0)
            return;

        var swings = SwingDegrees != 0;
        if (swings)
            Swing(World.Time.DeltaSeconds);
        else
            TurnDegrees = (TurnDegrees + TurnDegreesPerSecond * World.Time.DeltaSeconds) % 360;
    }

    /// <summary>Turns the model to both sides of the angle at which the swing began.</summary>
    void Swing(float deltaSeconds)
    {
        var startDegrees = turnDegrees - currentSwingDegrees;
        swingSeconds += deltaSeconds;

        // at this rate, the model passes the middle of the swing at the requested speed
        var radians = swingSeconds * TurnDegreesPerSecond / SwingDegrees;
        currentSwingDegrees = SwingDegrees * MathF.Sin(radians);
        turnDegrees = startDegrees + currentSwingDegrees;
    }

    protected internal override void OnDestroyed()
    {
        modelObject?.Destroy();
        texture?.Dispose();
        texture = null;
    }

    /// <summary>Draws the model, if it looks different from what the texture shows.</summary>
    internal void DrawIntoTexture(IDevice device)
    {
        if (ModelView.IsDestroyed || ModelView.ModelName.Length == 0)
            return;

        var state = new VisibleState(ModelView.ModelName, ModelView.SkinName, ModelView.ModelStateName, ModelView.Look,
            TurnDegrees, TiltDegrees, ModelView.PlacementHash);
        var isTextureCurrent = texture is not null && state == drawnState;
        if (isTextureCurrent)
            return;

        drawnState = state;
        texture ??= device.CreateTexture(TextureSize, TextureSize);
        if (Object.Get<TextureImage>() is { } image)
            image.Texture = texture;

        // the light turns with the viewer, so that the model is always lit from the same side
        renderScene.SunTurnDegrees = TurnDegrees;
        var mesh = ModelView.Model.GetMesh(FillingStateName ?? ModelView.ModelStateName);
        device.Draw(renderScene, ModelPictureRenderer.CreateViewOfMesh(mesh, TurnDegrees, TiltDegrees, margin: Margin), texture);
    }

    /// <summary>Everything that changes how the model looks.</summary>
    readonly record struct VisibleState(string ModelName, string SkinName, string StateName, ModelLook Look,
        float TurnDegrees, float TiltDegrees, int PlacementHash);
}
