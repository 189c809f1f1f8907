namespace Vantor;

/// <summary>Shows the model of one haul car on a turntable, and the decorative objects around it.</summary>
public class CarObjectsScrollCell : ObjectScrollCell<CarData, CarObjectsScrollCell, ContextCarsScroll>
{
    /// <summary>The models that this cell shows or still loads.</summary>
    readonly List<AddressableInstanceAsset> disposablesList = [];

    /// <summary>The decorative objects around the car, with their positions.</summary>
    readonly List<(SceneObject Object, Vector3 Position)> decorations = [];

    readonly List<SceneObject> wheels = [];

    /// <summary>The x position of this cell for which the decorative objects are shown now.</summary>
    float decoratedCellX;

    public AddressableScriptableReference<SettingsHaulShopExtraScriptable> settingsHaulShopExtraScriptableReference = new();

    /// <summary>An object that turns slowly to and fro, and the car's model with it. The decorative objects have another parent and don't turn.</summary>
    public SceneObject carParent = null!;

    /// <summary>The parent of the car's model. It turns the car into the direction in which the car drives.</summary>
    public SceneObject steeredCar = null!;

    /// <summary>How far the car is to the right of the turntable's middle, in metres.</summary>
    float metresToTurntable;

    SettingsHaulShopExtraCarsElementsData settingsHaulShopExtraData => settingsHaulShopExtraScriptableReference.Value.Data;

    /// <summary>Releases the models of the previous car and starts to load the models of the new one. Doesn't wait until they are loaded.</summary>
    public override Task FillCell(CarData item)
    {
        Release();
        InstantiateCar(item).Forget();
        return Task.CompletedTask;
    }

    /// <summary>Removes all models from this cell. Models that are still being loaded won't appear.</summary>
    public void Release()
    {
        disposablesList.ForEach(static asset => asset.Release());
        disposablesList.Clear();
        decorations.Clear();
        wheels.Clear();
    }

    protected override void OnStep()
    {
        // the turntable is at the origin
        var x = Object.Position.X;
        DriveTo(x);
        ShowDecorations(x);
    }

    /// <summary>Places the car on its way over the turntable: it comes from one side, turns a little towards the player, and leaves to the other side.</summary>
    void DriveTo(float newMetresToTurntable)
    {
        // the car stands on the turntable, and only turns with it
        if (newMetresToTurntable == 0 && metresToTurntable == 0)
            return;

        // 1 on the turntable, where the way leads towards the player, and almost 0 at its ends
        const float curveMetres = 3, slopeOnTurntable = 0.5f;
        var curveFraction = newMetresToTurntable / curveMetres;
        var turntableFraction = 1 / (MathF.Cosh(curveFraction) * MathF.Cosh(curveFraction));
        var direction = Context!.AreDrivingRight ? 1 : -1;
        var z = direction * slopeOnTurntable * curveMetres * MathF.Tanh(curveFraction);
        carParent.LocalPosition = new(newMetresToTurntable - Object.Position.X, 0, z);

        const float angleToRight = 90;
        var turnToSide = Maths.GetSignedDegreesBetween(carParent.LocalEulerAngles.Y, direction * angleToRight);
        steeredCar.LocalEulerAngles = new(0, turnToSide * (1 - turntableFraction), 0);

        RollWheels(direction * (newMetresToTurntable - metresToTurntable));
        metresToTurntable = newMetresToTurntable;
    }

    /// <summary>Lets the car hop twice, a little less the second time.</summary>
    /// <param name="height">The height of the first hop, in metres.</param>
    public void Hop(float height)
    {
        const float seconds = 0.8f;
        World.Tweens.Kill(steeredCar);
        steeredCar.TweenValue(static () => 0f, 1, ShowHop, seconds, Ease.Linear);

        void ShowHop(float progress)
        {
            var hopHeight = height * (1 - progress * 0.8f) * MathF.Abs(MathF.Sin(progress * MathF.PI * 2));
            steeredCar.LocalPosition = new(0, hopHeight, 0);
        }
    }

    void RollWheels(float metres)
    {
        const float wheelRadius = 0.42f;
        foreach (var wheel in wheels)
            wheel.LocalRotation *= Quaternion.CreateFromAxisAngle(Vector3.UnitX, metres / wheelRadius);
    }

    /// <summary>Shows or hides the decorative objects while the cars change. They don't move with the car.</summary>
    /// <param name="cellX">How far the carousel has moved this cell to the right of the turntable, in metres.</param>
    void ShowDecorations(float cellX)
    {
        if (cellX == decoratedCellX)
            return;

        decoratedCellX = cellX;
        foreach (var (decoration, position) in decorations)
            ShowDecoration(decoration, position);
    }

    void ShowDecoration(SceneObject decoration, Vector3 position)
    {
        decoration.LocalPosition = position - new Vector3(decoratedCellX, 0, 0);
        var opacity = GetDecorationOpacity(position.X);
        var view = decoration.Get<ModelView>()!;
        view.IsVisible = opacity > 0;
        view.Transparency = 1 - opacity;
    }

    /// <summary>Returns how visible a decorative object is, from 0 to 1. It appears and disappears while a passing car covers it.</summary>
    float GetDecorationOpacity(float decorationX)
    {
        // the cars pass nearer to the camera, so they cover the object when they are a little nearer to the middle
        const float nearerFraction = 0.82f, fadeMetres = 1;
        var coveringCarX = decorationX * nearerFraction;

        // the car of this cell covers the objects on one side, and the car of a neighbouring cell those on the other side
        var minCellX = decorationX < 0 ? coveringCarX : coveringCarX - HaulShopController.CarDistance;
        var maxCellX = minCellX + HaulShopController.CarDistance;
        var metresInside = MathF.Min(decoratedCellX - minCellX, maxCellX - decoratedCellX);
        return Math.Clamp(metresInside / fadeMetres + 0.5f, 0, 1);
    }

    protected override void OnDestroyed() => Release();

    /// <summary>Loads the models of a car and of the decorative objects around it, all at the same time.</summary>
    public Task InstantiateCar(CarData car)
    {
        var decorations = settingsHaulShopExtraData.GetCar(car.haulShopCarConfigId)?.extraElermentsList ?? [];
        return Task.WhenAll([LoadCar(car), .. decorations.Select(InstantiateExtraElement)]);
    }

    async Task LoadCar(CarData car)
    {
        var model = await LoadModel(car.haulShopCarConfigId, steeredCar);
        if (model?.Get<ModelView>() is not { } view)
            return;

        // the wheels are named "wheel", "wheel2", "wheel3" and so on
        for (var wheel = view.FindPart("wheel"); wheel is not null; wheel = view.FindPart($"wheel{wheels.Count + 1}"))
            wheels.Add(wheel);
    }

    /// <summary>Loads a decorative object and puts it in its place beside the car.</summary>
    public async Task InstantiateExtraElement(ExtraElement element)
    {
        var decoration = await LoadModel(element.addressableId, Object);
        if (decoration is null)
            return;

        decoration.LocalEulerAngles = element.eulerAngles;
        decoration.LocalScale = element.localScale;
        decorations.Add((decoration, element.localPosition));
        ShowDecoration(decoration, element.localPosition);
    }

    /// <summary>Loads a model and adds it to the parent object. The result is null if that fails, or if <see cref="Release"/> was called meanwhile.</summary>
    Task<SceneObject?> LoadModel(string address, SceneObject parent)
    {
        var asset = new AddressableInstanceAsset(address, parent);
        disposablesList.Add(asset);
        return asset.Load();
    }
}
