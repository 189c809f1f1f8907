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

    /// <summary>Widens the view to show a trailer of the given length, in metres.</summary>
    public void FitViewToTrailer(float trailerLength) =>
        this.TweenValue(() => TrailerLength, trailerLength, value => TrailerLength = value, seconds: 0.5f, Ease.QuadOut);

    public void MoveCarBesideItemList() => MoveCarOnScreen(CarXBesideList);

    public void MoveCarTowardsMiddle() => MoveCarOnScreen(CarXWithoutList);

    void MoveCarOnScreen(float targetX) => this.TweenValue(() => carX, targetX, value => carX = value, seconds: 0.9f, Ease.QuadOut);

    public override CameraView GetView(float aspectRatio)
    {
        // from this distance, the car without a trailer fills its part of the screen's width
        var heightAtOneMetre = GetHeightAtOneMetre(VerticalFieldOfViewDegrees);
        var widthAtOneMetre = heightAtOneMetre * aspectRatio;
        var distance = CarLength / (widthAtOneMetre * FilledScreenWidth);

        // a trailer widens the view. The camera doesn't move back instead, because the end of the ground would be visible from there
        var trailerFactor = 1 + TrailerLength / CarLength;
        var widenedHeightAtOneMetre = heightAtOneMetre * trailerFactor;

        // hides everything that stands between the camera and the car
        var nearDistance = MathF.Max(NearDistance, distance - OpenGroundLength);

        var view = new CameraView(Position: default, Object.Forward, GetFieldOfViewDegrees(widenedHeightAtOneMetre), nearDistance, FarDistance);
        return view with { Position = GetPosition(view, distance, visibleHeight: widenedHeightAtOneMetre * distance, aspectRatio) };
    }

    /// <summary>Returns the height that a camera shows at a distance of one metre. At a distance of two metres, it is twice as much.</summary>
    static float GetHeightAtOneMetre(float fieldOfViewDegrees) => 2 * MathF.Tan(fieldOfViewDegrees * MathF.PI / 360);

    static float GetFieldOfViewDegrees(float heightAtOneMetre) => MathF.Atan(heightAtOneMetre / 2) * 360 / MathF.PI;

    /// <summary>Returns the position from which the car and its trailer appear beside the list of items.</summary>
    /// <param name="distance">The distance from the camera to the car, in metres.</param>
    /// <param name="visibleHeight">The height that the camera shows at this distance, in metres.</param>
    Vector3 GetPosition(in CameraView view, float distance, float visibleHeight, float aspectRatio)
    {
        // from this position, they would appear in the middle of the screen
        var middleOfCarAndTrailer = car.Position - car.Forward * (TrailerLength / 2) + new Vector3(0, CarMiddleHeight, 0);
        var centredPosition = middleOfCarAndTrailer - view.Direction * distance;

        // the camera moves to the right and up, so that they appear further to the left and further down
        var screenHeightsToRight = (0.5f - carX) * aspectRatio;
        const float screenHeightsUp = 0.5f - CarY;
        var shift = view.Right * screenHeightsToRight + view.Up * screenHeightsUp;
        return centredPosition + shift * visibleHeight;
    }
}
