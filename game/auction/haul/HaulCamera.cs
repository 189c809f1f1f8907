namespace Vantor;

/// <summary>Keeps a car whole beside the list of finds, on wide screens and on narrow ones.</summary>
sealed class HaulCamera : VirtualCamera
{
    /// <summary>Shares of the picture: where the middle of the car stands, and what the list leaves free.</summary>
    const float BesideList = 0.26f, Alone = 0.6f, Free = 0.47f, Height = 0.42f;

    const float MiddleOfCar = 1.25f, OpenGround = 7.4f;

    float place = BesideList;

    public SceneObject car = null!;

    /// <summary>Metres that the car takes in the picture.</summary>
    public float Length { get; set; } = 6;

    /// <summary>Metres of what hangs behind it.</summary>
    public float Behind { get; private set; }

    /// <summary>Takes in as well what hangs behind the car.</summary>
    public void MakeRoom(float behind) => this.TweenValue(() => Behind, behind, value => Behind = value, 0.5f, Ease.QuadOut);

    /// <summary>Follows a car that leaves, once the list is gone.</summary>
    public void ShowAlone(bool isAlone) => this.TweenValue(() => place, isAlone ? Alone : BesideList, value => place = value, 0.9f, Ease.QuadOut);

    public override View GetView(float widthToHeight)
    {
        var half = MathF.Tan(FieldOfView * MathF.PI / 360);
        var distance = Length / (2 * half * widthToHeight * Free);
        // from farther away it would see the car through haze, and where the ground ends
        half *= 1 + Behind / Length;
        // what stands between is cut away
        var view = new View(default, Object.Forward, MathF.Atan(half) * 360 / MathF.PI, MathF.Max(Near, distance - OpenGround), Far);
        var aside = view.Right * ((0.5f - place) * widthToHeight) + view.Up * (0.5f - Height);
        return view with { Position = car.Position - car.Forward * (Behind / 2) + new Vector3(0, MiddleOfCar, 0) - view.Direction * distance + aside * (2 * half * distance) };
    }
}
