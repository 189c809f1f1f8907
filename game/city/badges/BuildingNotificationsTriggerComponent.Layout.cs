namespace Vantor;

public partial class BuildingNotificationsTriggerComponent
{
    const float CallSize = 58, WhisperSize = 32;

    /// <summary>A call never gets smaller than a finger needs it, and a whisper is gone where nobody could read it.</summary>
    const float LeastCall = 44 / CallSize, FarthestWhisper = 150;

    static readonly BoxStyle white = new() { Fill = Colour.White, Radius = CallSize / 2, Border = 4, BorderColour = Theme.Green, Edge = 4, EdgeColour = Theme.GreenEdge, Shadow = 8 };

    SceneObject? callSign, whisperSign;
    AllInOneTransition? call, whisper;
    Image callPicture = null!, whisperIcon = null!;
    Text callNumber = null!, whisperNumber = null!;

    /// <summary>Puts the sign where other things of the building leave room.</summary>
    public float Aside { get; set; }

    SceneObject Hang(float least, float farthest) => CitySigns.Hang(uiBuildingView!.Object, uiBuildingView.Height, farthest, least: least);

    /// <summary>Says what waits, aloud or not.</summary>
    /// <param name="delay">Seconds, when several speak one after another.</param>
    /// <param name="pitch">Each a little higher than the one before; 0 for silence.</param>
    public void Speak(bool isCalling, float delay = 0, float pitch = 0)
    {
        var wasCalling = this.isCalling;
        this.isCalling = isCalling;
        if (uiBuildingView is null)
            return;
        var isWhispering = isShown && winner is not null && !isCalling;
        if (isCalling)
        {
            if (call is null)
                BuildCall();
            callPicture.Picture = Icons.Portrait(winner!.thing);
            callNumber.Content = HelperConvertAndFormat.FormatNumberMax9(winner.amount);
            callNumber.Object.Parent!.SetActive(winner.amount > 1);
            callSign!.SetActive(true);
            call!.Object.Rect!.AnchoredPosition = new(Aside, Aside == 0 ? 0 : 8);
            CitySigns.Renew(callSign);
        }
        if (isWhispering)
        {
            if (whisper is null)
                BuildWhisper();
            whisperIcon.Picture = Icons.Get(winner!.icon);
            whisperNumber.Content = winner.amount > 1 ? HelperConvertAndFormat.FormatNumberMax9(winner.amount) : "";
            whisper!.Object.Rect!.SizeDelta = new(winner.amount > 1 ? 50 : WhisperSize, WhisperSize);
            whisper.Object.Rect.AnchoredPosition = new(Aside, Aside == 0 ? 0 : 8);
            whisperSign!.SetActive(true);
            CitySigns.Renew(whisperSign);
        }
        whisper?.DoTween(isWhispering);
        if (isCalling == wasCalling)
            return;
        if (isCalling)
            StartRoutine(Appear(delay, pitch));
        else
            call?.DoTween(false);
        if (isCalling)
            Send(new TriggerNotificationIndicator(uiBuildingView.Object, winner!.notificationIndicatorType, Enter) { picture = winner.thing });
        else
            Send(new TriggerRemoveNotificationIndicator(uiBuildingView.Object));
    }

    IEnumerator Appear(float delay, float pitch)
    {
        if (delay > 0)
            yield return new WaitSeconds(delay);
        if (!isCalling)
            yield break;
        call!.DoTween(true);
        if (pitch > 0)
            HelperCore.TriggerAudio("badge_call", pitch);
    }

    void BuildCall()
    {
        callSign = Hang(LeastCall, float.MaxValue);
        var disc = callSign.Child("call").Pinned(new(0.5f, 0), new(CallSize));
        disc.Add<Shape>(static shape => shape.Style = white);
        disc.Opens(Enter);
        callPicture = disc.Picture(null, CallSize * 0.72f);
        callPicture.Object.Pinned(new(0.5f), new(CallSize * 0.72f), new(0, 1));
        callNumber = disc.Badge("");
        call = disc.Appearing();
    }

    void BuildWhisper()
    {
        whisperSign = Hang(0.5f, FarthestWhisper);
        var pill = whisperSign.Child("whisper").Pinned(new(0.5f, 0), new(WhisperSize));
        pill.Add<Shape>(static shape => shape.Style = Theme.Pill);
        pill.Opens(OpenBuilding);
        whisperIcon = pill.Picture(null, 18);
        whisperIcon.Object.Pinned(new(0, 0.5f), new(18), new(7, 0));
        whisperNumber = pill.Text("", Theme.OnGlass with { Size = 14 });
        whisperNumber.Object.Pinned(new(1, 0.5f), new(24, 22), new(-3, 0));
        whisper = pill.Appearing();
    }

    /// <summary>Hangs higher when the building has grown.</summary>
    public void Lift(float height)
    {
        foreach (var sign in (SceneObject?[])[callSign, whisperSign])
            if (sign is not null)
                CitySigns.Lift(sign, height);
    }

    /// <summary>Leads straight inside, also past coins that wait at the door.</summary>
    public void Enter()
    {
        if (uiBuildingView?.buildingView is not { IsDestroyed: false } building || !CitySelectSystem.AcceptsTaps)
            return;
        var city = Containers.Get<RuntimeCityReferencesScriptable>().Data;
        city.SetSelectedBuilding(building, true);
        HelperCity.EnterBuilding(city, Containers.Get<RuntimeCityBuildingDoingFeedbackScriptable>().Data, cameraTime: 0.4f);
    }
}
