namespace Vantor;

/// <summary>Shows the model of one haul car on a turntable, and the decorative objects around it.</summary>
public class CarObjectsScrollCell : ObjectScrollCell<CarData, CarObjectsScrollCell, ContextCarsScroll>
{
    /// <summary>The models that this cell shows or still loads.</summary>
    readonly List<AddressableInstanceAsset> disposablesList = [];

    /// <summary>The decorative objects around the car, with their positions.</summary>
    readonly List<(SceneObject Object, Vector3 Position)> decorations = [];

    readonly List<SceneObject> wheels = [];

    public AddressableScriptableReference<SettingsHaulShopExtraScriptable> settingsHaulShopExtraScriptableReference = new();

    /// <summary>An object that turns slowly to and fro, and the car's model with it. The decorative objects have another parent and don't turn.</summary>
    public SceneObject carParent = null!;

    /// <summary>The parent of the car's model. It turns the car into the direction in which the car drives.</summary>
    public SceneObject steeredCar = null!;

    /// <summary>How far the car is to the right of the turntable's middle, in metres. Negative if the car is at the left.</summary>
    float carX;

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
        // the carousel moves this cell over the turntable, which is at the origin
        var metresToRight = Object.Position.X - carX;
        carX = Object.Position.X;

        var direction = Context!.AreDrivingRight ? 1 : -1;
        SteerCar(direction);
        if (metresToRight == 0)
            return;

        var metresForwards = direction * metresToRight;
        RollWheels(metresForwards);
        foreach (var (decoration, position) in decorations)
            ShowDecoration(decoration, position);
    }

    /// <summary>Keeps the car on a curve: it comes from one side, turns a little towards the player on the turntable, and leaves to the other side.</summary>
    /// <param name="direction">1 while the cars drive to the right, and -1 while they drive to the left.</param>
    void SteerCar(int direction)
    {
        // from 1 far to the right of the turntable to -1 far to the left. It changes smoothly, and fastest on the turntable
        const float curveMetres = 3;
        var side = MathF.Tanh(carX / curveMetres);

        // behind the turntable where the car comes from, and in front of it where the car leaves
        const float maxMetresInFront = 1.5f;
        carParent.LocalPosition = new(0, 0, direction * side * maxMetresInFront);

        // on the turntable, where side is 0, the car only turns with it. Far from it, at 1 or -1, the car points in the direction in which it drives
        const float angleToRight = 90;
        var turnToSide = Maths.GetSignedDegreesBetween(carParent.LocalEulerAngles.Y, direction * angleToRight);
        steeredCar.LocalEulerAngles = new(0, turnToSide * side * side, 0);
    }

    /// <summary>Lets the car hop twice, a little less the second time.</summary>
    /// <param name="height">The height of the first hop, in metres.</param>
    public void Hop(float height)
    {
        const float seconds = 0.8f, hopCount = 2, heightLossAtEnd = 0.8f;
        World.Tweens.Kill(steeredCar);
        steeredCar.TweenValue(static () => 0f, 1, ShowHop, seconds, Ease.Linear);

        void ShowHop(float progress)
        {
            var maxHeight = height * (1 - progress * heightLossAtEnd);
            steeredCar.LocalPosition = new(0, maxHeight * Maths.GetHopHeight(progress * hopCount), 0);
        }
    }

    void RollWheels(float metres)
    {
        const float wheelRadius = 0.42f;
        foreach (var wheel in wheels)
            wheel.LocalRotation *= Quaternion.CreateFromAxisAngle(Vector3.UnitX, metres / wheelRadius);
    }

    /// <summary>Places a decorative object so that it stands still in the room while the cell moves, and hides it while other cars are shown.</summary>
    /// <param name="position">The object's position in the room.</param>
    void ShowDecoration(SceneObject decoration, Vector3 position)
    {
        decoration.LocalPosition = position - new Vector3(carX, 0, 0);
        var opacity = GetDecorationOpacity(position.X);
        var view = decoration.Get<ModelView>()!;
        view.IsVisible = opacity > 0;
        view.Transparency = 1 - opacity;
    }

    /// <summary>
    /// Returns how visible a decorative object is, from 0 to 1. It is visible between this cell's car and the next car on the object's side. So it appears and
    /// disappears while one of these cars passes in front of it.
    /// </summary>
    float GetDecorationOpacity(float decorationX)
    {
        // where a car exactly covers the object. Cars are closer to the camera, so this place is a little closer to the middle of the room
        const float coveringCarFraction = 0.82f;
        var coveringCarX = decorationX * coveringCarFraction;

        // the middle of the gap between the two cars
        const float halfGap = HaulShopController.CarDistance / 2;
        var isNextCarAtLeft = decorationX < 0;
        var gapCentreX = isNextCarAtLeft ? carX - halfGap : carX + halfGap;

        // how far the nearer car still is from covering the object. Negative if it has already passed it, so that the object isn't in the gap
        var metresToNearerCar = halfGap - MathF.Abs(coveringCarX - gapCentreX);

        // the object is half transparent when a car is exactly in front of it
        const float fadeMetres = 1;
        return Math.Clamp(0.5f + metresToNearerCar / fadeMetres, 0, 1);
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
        var wheel = view.FindPart("wheel");
        for (var nextNumber = 2; wheel is not null; nextNumber++)
        {
            wheels.Add(wheel);
            wheel = view.FindPart($"wheel{nextNumber}");
        }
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
