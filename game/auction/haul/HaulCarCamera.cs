namespace Vantor;

/// <summary>The camera that shows the whole car beside the list of won items, on wide and on narrow screens.</summary>
sealed class HaulCarCamera : VirtualCamera
{
    /// <summary>The horizontal position of the car's middle beside the list of items, as a fraction of the screen's width.</summary>
    const float CarXBesideList = 0.26f;

    /// <summary>The horizontal position of the car's middle while the list of items is hidden, as a fraction of the screen's width.</summary>
    const float CarXWithoutList = 0.6f;

    /// <summary>The fraction of the screen's width that the car and the space around it fill.</summary>
    const float FilledScreenWidth = 0.47f;

    /// <summary>The vertical position of the car's middle, as a fraction of the screen's height.</summary>
    const float CarY = 0.42f;

    /// <summary>How much of the height below the car's middle shows the ground, in metres at the car's distance. In a tall window, the sky would be visible below
    /// the end of the ground, so the car stands near the lower edge there.</summary>
    const float GroundBelowCar = 3.6f;

    /// <summary>The height of the car's middle, in metres.</summary>
    const float CarMiddleHeight = 1.25f;

    /// <summary>The length of the free ground in front of the car, towards the camera, in metres.</summary>
    const float OpenGroundLength = 7.4f;

    float carX = CarXBesideList;

    public SceneObject car = null!;

    /// <summary>The length of the car in metres, with some space around it.</summary>
    public float CarLength { get; set; } = 6;

    /// <summary>The length of the trailer behind the car, in metres.</summary>
    public float TrailerLength { get; private set; }

    /// <summary>The height that the camera shows at a distance of one metre if the car has no trailer. At a distance of two metres, it is twice as
    /// much.</summary>
    float HeightAtOneMetre => 2 * MathF.Tan(VerticalFieldOfViewDegrees * MathF.PI / 360);

    /// <summary>The same height with the trailer, which widens the view. The camera doesn't move back instead, because the end of the ground would be visible
    /// from there.</summary>
    float HeightAtOneMetreWithTrailer => HeightAtOneMetre * (1 + TrailerLength / CarLength);

    float FieldOfViewWithTrailerDegrees => MathF.Atan(HeightAtOneMetreWithTrailer / 2) * 360 / MathF.PI;

    /// <summary>Widens the view to show a trailer of the given length, in metres.</summary>
    public void FitViewToTrailer(float trailerLength) =>
        this.TweenValue(() => TrailerLength, trailerLength, value => TrailerLength = value, seconds: 0.5f, Ease.QuadOut);

    public void MoveCarBesideItemList() => MoveCarOnScreen(CarXBesideList);

    public void MoveCarTowardsMiddle() => MoveCarOnScreen(CarXWithoutList);

    void MoveCarOnScreen(float targetX) => this.TweenValue(() => carX, targetX, value => carX = value, seconds: 0.9f, Ease.QuadOut);

    public override CameraView GetView(float aspectRatio)
    {
        var distance = GetDistanceToCar(aspectRatio);
        var position = GetMiddleOfCarAndTrailer() - Object.Forward * distance;

        // hides everything that stands between the camera and the car
        var nearDistance = MathF.Max(NearDistance, distance - OpenGroundLength);

        var centredView = new CameraView(position, Object.Forward, FieldOfViewWithTrailerDegrees, nearDistance, FarDistance);
        return MoveCarToItsScreenPosition(centredView, distance, aspectRatio);
    }

    /// <summary>Returns the distance at which the car without a trailer fills its part of the screen's width.</summary>
    float GetDistanceToCar(float aspectRatio)
    {
        var widthAtOneMetre = HeightAtOneMetre * aspectRatio;
        return CarLength / (widthAtOneMetre * FilledScreenWidth);
    }

    Vector3 GetMiddleOfCarAndTrailer() => car.Position - car.Forward * (TrailerLength / 2) + new Vector3(0, CarMiddleHeight, 0);

    /// <summary>Changes a view with the car in the middle of the screen, so that the car appears at <see cref="carX"/> and usually at <see cref="CarY"/>.</summary>
    CameraView MoveCarToItsScreenPosition(in CameraView centredView, float distance, float aspectRatio)
    {
        // how far the car is from the middle of the screen, as a multiple of the screen's height
        var carToLeft = (0.5f - carX) * aspectRatio;
        var visibleHeight = HeightAtOneMetreWithTrailer * distance;
        var isWindowTall = aspectRatio < 1;
        var carY = isWindowTall ? MathF.Min(CarY, GroundBelowCar / visibleHeight) : CarY;
        var carDown = 0.5f - carY;

        // to move the car to the left and down, the camera moves to the right and up
        var cameraMovement = centredView.Right * carToLeft + centredView.Up * carDown;
        return centredView with { Position = centredView.Position + cameraMovement * visibleHeight };
    }
}
