namespace Vantor.UI;

/// <summary>A character who lives in a room of the season's house and reads, dances or waters flowers there.</summary>
public sealed class SeasonHouseResident : Component
{
    const float Height = 108, MoveInTime = 0.5f;

    /// <summary>The activities of the residents: their mood, the object in their hands, and how they move.</summary>
    static readonly (string Mood, string? Thing, float Sway, float Hop, Vector2 Hand)[] activities =
    [
        ("thoughtful", "season_book", 1.5f, 0, new(0, -6)),
        ("happy", null, 7, 5, default),
        ("neutral", "season_watering_can", 4, 0, new(24, -8)),
    ];

    /// <summary>Names of the pictures of all characters who can live in a room. Jarrod is excluded, because his picture always shows a hammer.</summary>
    static readonly string[] residents = [.. Enum.GetValues<CharacterType>().Where(static one => one is not (CharacterType.NONE or CharacterType.JARROD))
        .Select(static one => $"character_{one.ToString().ToLowerInvariant()}").Where(static one => Icons.HasPortrait($"{one}-neutral-lodger"))];

    Image body = null!, heldObject = null!;
    float swayAngle, jumpHeight, phase;

    public static SeasonHouseResident Build(SceneObject parent)
    {
        var residentObject = parent.Child("lodger").PinAt(new(0.5f, 0), new(Height * 0.68f, Height), new(0, 4));
        residentObject.Add<TextureLayer>();
        residentObject.SetActive(false);
        return residentObject.Add<SeasonHouseResident>(resident =>
        {
            resident.body = residentObject.Picture(null, Height);
            resident.body.Object.FillParent();
            resident.heldObject = residentObject.Picture(null, 40);
            resident.heldObject.Object.PinAt(new(0.5f), new(40));
        });
    }

    /// <param name="roomNumber">The number of the room, which decides which character lives there.</param>
    /// <param name="isAnimated">True if the resident should visibly enter the room.</param>
    public void MoveIn(int roomNumber, bool isAnimated)
    {
        if (Object.ActiveSelf)
            return;
        var (mood, objectName, sway, hop, hand) = activities[(roomNumber * 7 + roomNumber / 3) % activities.Length];
        (swayAngle, jumpHeight, phase) = (sway, hop, roomNumber * 1.7f);
        // multiplies the room number by 11, so that neighbouring rooms have different residents
        body.Picture = Icons.Portrait($"{residents[roomNumber * 11 % residents.Length]}-{mood}-lodger");
        heldObject.Object.SetActive(objectName is not null);
        if (objectName is not null)
            (heldObject.Picture, heldObject.Rect.AnchoredPosition) = (Icons.Portrait(objectName), hand);
        Object.SetActive(true);
        Object.LocalScale = isAnimated ? new(0.2f) : Vector3.One;
        if (isAnimated)
            Object.TweenScale(Vector3.One, MoveInTime, Ease.BackOut, 0.35f);
    }

    public void Animate(float time)
    {
        var movement = MathF.Sin(time * (jumpHeight > 0 ? 5 : 1.6f) + phase);
        Object.LocalAngles = new(0, 0, movement * swayAngle);
        if (jumpHeight > 0)
            Rect.AnchoredPosition = new(0, 4 + MathF.Abs(movement) * jumpHeight);
    }
}
