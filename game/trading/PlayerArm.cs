namespace Vantor;

/// <summary>The player's right arm. It reaches from the lower edge of the picture over a table, and shakes the hand of the person behind it.</summary>
public sealed class PlayerArm : Component
{
    /// <summary>How long the hand moves from the edge of the picture to the other hand, and back again.</summary>
    const float ReachSeconds = 0.3f;

    /// <summary>Where the hand appears, relative to the other hand, as the camera sees it: X to the right, Y up, Z to the viewer.</summary>
    static readonly Vector3 offsetOutsidePicture = new(0.2f, -2, 3);

    Vector3 handshakePosition;

    /// <param name="person">The person whose hand the player shakes.</param>
    /// <param name="handshakePosition">Where the hands meet, relative to the person.</param>
    public static PlayerArm Build(SceneObject person, Vector3 handshakePosition)
    {
        var armObject = new SceneObject("player's arm", person) { IsActiveSelf = false };
        armObject.Add<ModelView>(static view =>
        {
            view.ModelName = "player_arm";
            view.MovesConstantly = true;

            // the upper arm is high above the table, where its shadow would belong to nothing
            view.CastsShadow = false;
        });
        return armObject.Add<PlayerArm>(arm => arm.handshakePosition = handshakePosition);
    }

    /// <summary>Moves the arm to its place at a moment of the handshake, and hides it before and afterwards.</summary>
    public void Move(float secondsSinceStart, float secondsUntilEnd)
    {
        var secondsFromEnds = MathF.Min(secondsSinceStart, secondsUntilEnd);
        Object.SetActive(secondsFromEnds > 0);

        // 1 outside the picture, 0 while the hands touch
        var distance = 1 - Ease.QuadOut.GetProgress(Math.Clamp(secondsFromEnds / ReachSeconds, 0, 1));

        // the hand first rises over the edge of the table, and then approaches the other hand
        var offset = offsetOutsidePicture * new Vector3(distance, distance * distance, distance);
        var meetingPoint = Vector3.Transform(handshakePosition, Object.Parent!.LocalToWorld);
        var rotationToCamera = Maths.DirectionToRotation(World.Cameras.CurrentView.Position - meetingPoint);
        Object.Rotation = rotationToCamera;
        Object.Position = meetingPoint + Vector3.Transform(offset, rotationToCamera);
    }
}
