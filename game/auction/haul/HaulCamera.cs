namespace Vantor;

/// <summary>Shows the whole car beside the list of items, on wide and on narrow screens.</summary>
sealed class HaulCamera : VirtualCamera
{
    /// <summary>
    /// Shares of the screen: the middle of the car beside the list and without it, the width that the list leaves free, and the height of the car's middle.
    /// </summary>
    const float BesideList = 0.26f, Alone = 0.6f, Free = 0.47f, Height = 0.42f;

    const float MiddleOfCar = 1.25f, OpenGround = 7.4f;

    float place = BesideList;

    public SceneObject car = null!;

    /// <summary>The length of the car in metres, with some space around it.</summary>
    public float CarLength { get; set; } = 6;

    /// <summary>The length of the trailer behind the car, in metres.</summary>
    public float TrailerLength { get; private set; }

    /// <summary>Widens the view to show a trailer of the given length, in metres.</summary>
    public void FitTrailer(float behind) => this.TweenValue(() => TrailerLength, behind, value => TrailerLength = value, 0.5f, Ease.QuadOut);

    /// <summary>Moves the car towards the middle of the screen when the list is hidden, or back beside the list.</summary>
    public void CentreCar(bool isAlone) => this.TweenValue(() => place, isAlone ? Alone : BesideList, value => place = value, 0.9f, Ease.QuadOut);

    public override View GetView(float widthToHeight)
    {
        var half = MathF.Tan(FieldOfView * MathF.PI / 360);
        var distance = CarLength / (2 * half * widthToHeight * Free);
        // from further away, the haze and the end of the ground would be visible, so the view gets wider instead
        half *= 1 + TrailerLength / CarLength;
        // hides what stands between the camera and the car
        var view = new View(default, Object.Forward, MathF.Atan(half) * 360 / MathF.PI, MathF.Max(Near, distance - OpenGround), Far);
        var aside = view.Right * ((0.5f - place) * widthToHeight) + view.Up * (0.5f - Height);
        return view with { Position = car.Position - car.Forward * (TrailerLength / 2) + new Vector3(0, MiddleOfCar, 0) - view.Direction * distance
            + aside * (2 * half * distance) };
    }
}
