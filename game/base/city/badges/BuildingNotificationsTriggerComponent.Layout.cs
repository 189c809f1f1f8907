namespace Vantor;

public partial class BuildingNotificationsTriggerComponent
{
    const float CallSize = 58, WhisperSize = 32;

    /// <summary>The smallest scale of the large badge, at which it can still be tapped easily.</summary>
    const float LeastCall = 44 / CallSize;

    static readonly BoxStyle white = new() { Fill = Colour.White, Radius = CallSize / 2, Border = 4, BorderColour = Theme.Green, Edge = 4, EdgeColour = Theme.GreenEdge, Shadow = 8 };

    /// <summary>The content of a badge. Without a picture, no badge is shown.</summary>
    readonly record struct Words(bool IsCalling, string Picture, int Amount, NotificationIndicatorType Kind)
    {
        public bool IsSilent => Picture.Length == 0;
    }

    static readonly Words silence = new(false, "", 0, NotificationIndicatorType.NONE);

    SceneObject? callSign, callPlace, whisperSign;
    AllInOneTransition? call, whisper;
    Image callPicture = null!, whisperIcon = null!;
    Text callNumber = null!, whisperNumber = null!;
    Words said = silence;

    /// <summary>Offset in interface units that keeps the badge apart from the building's other signs.</summary>
    public Vector2 Aside
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            callPlace?.Rect!.AnchoredPosition = value;
            whisper?.Object.Rect!.AnchoredPosition = value;
            if (said.IsCalling)
                LeadThere();
        }
    }

    /// <summary>The button of the large badge; null until it is first shown.</summary>
    public Button? Disc => call?.Object.Get<Button>();

    SceneObject Hang(float least, float farthest) => CitySigns.Hang(uiBuildingView!.Object, uiBuildingView.Height, farthest, least: least);

    /// <summary>Shows what needs the player's attention on a large or a small badge.</summary>
    /// <param name="delay">Seconds to wait before a new large badge appears, if several appear one after another.</param>
    /// <param name="pitch">Pitch of the sound for a new large badge; 0 for no sound.</param>
    public void Speak(bool isLarge, float delay = 0, float pitch = 0)
    {
        var check = isShown && uiBuildingView is not null ? winner : null;
        var content = check is null ? silence : new Words(isLarge, isLarge ? check.thing : check.icon, check.amount, check.notificationIndicatorType);
        if (content == said)
            return;
        var wasLarge = said.IsCalling;
        said = content;
        if (content.IsCalling)
            ShowCall(content);
        else if (!content.IsSilent)
            ShowWhisper(content, check!.countsHours);
        whisper?.DoTween(!content.IsCalling && !content.IsSilent);
        uiBuildingView?.MakeRoom(!content.IsSilent);
        if (content.IsCalling)
        {
            if (!wasLarge)
                StartRoutine(Appear(delay, pitch));
            LeadThere();
        }
        else if (wasLarge)
        {
            call!.DoTween(false);
            Send(new TriggerRemoveNotificationIndicator(uiBuildingView!.Object));
        }
    }

    /// <summary>Points an arrow at the edge of the screen to the badge.</summary>
    void LeadThere() => Send(new TriggerNotificationIndicator(uiBuildingView!.Object, said.Kind, GoThere) { picture = said.Picture, sign = callPlace, signPlace = Aside, height = uiBuildingView.Height });

    /// <summary>Moves the camera to the building and enters it, unless the player touches the screen or opens a page on the way.</summary>
    void GoThere()
    {
        CityCalls.Of(World)?.Followed = this;
        Send(new TriggerCameraFocusPosition(uiBuildingView!.Object, () =>
        {
            if (IsFollowed())
                InputManager.Instance.Tap(Enter, IsFollowed);
        }));

        bool IsFollowed() => !IsDestroyed && CityCalls.Of(World)?.Followed == this && World.Input.Touches.Count == 0 && CityPages.IsTownOpen;
    }

    IEnumerator Appear(float delay, float pitch)
    {
        if (delay > 0)
            yield return new WaitSeconds(delay);
        if (!said.IsCalling)
            yield break;
        if (HelperCore.HasTutorial())
        {
            // no animation during tutorials
            call!.SetState(true);
            yield break;
        }
        call!.DoTween(true);
        // the badge can be tapped before its animation has ended
        call.TargetCanvas.Interactable = true;
        if (pitch > 0)
            HelperCore.TriggerAudio("badge_call", pitch);
    }

    void ShowCall(Words content)
    {
        if (call is null)
            BuildCall();
        callPicture.Picture = Icons.Portrait(content.Picture);
        callNumber.Content = HelperConvertAndFormat.FormatNumberMax9(content.Amount);
        callNumber.Object.Parent!.SetActive(content.Amount > 1);
        CitySigns.Renew(callSign!);
    }

    void ShowWhisper(Words content, bool isTime)
    {
        if (whisper is null)
            BuildWhisper();
        whisperIcon.Picture = Icons.Get(content.Picture);
        whisperNumber.Content = isTime ? $"{content.Amount} h" : content.Amount > 1 ? HelperConvertAndFormat.FormatNumberMax9(content.Amount) : "";
        whisper!.Object.Rect!.SizeDelta = new(isTime ? 62 : content.Amount > 1 ? 50 : WhisperSize, WhisperSize);
        CitySigns.Renew(whisperSign!);
    }

    void BuildCall()
    {
        callSign = Hang(LeastCall, float.MaxValue);
        callPlace = callSign.Child("place").Pinned(new(0.5f, 0), new(CallSize), Aside);
        var disc = callPlace.Child("call").Pinned(new(0.5f), new(CallSize));
        disc.Add<Shape>(static shape => shape.Style = white);
        disc.Opens(Enter);
        callPicture = disc.Picture(null, CallSize * 0.72f);
        callPicture.Object.Pinned(new(0.5f), new(CallSize * 0.72f), new(0, 1));
        callNumber = disc.Badge("");
        call = disc.Appearing();
    }

    void BuildWhisper()
    {
        whisperSign = Hang(0.5f, CitySigns.WordsSeenFrom);
        var pill = whisperSign.Child("whisper").Pinned(new(0.5f, 0), new(WhisperSize), Aside);
        pill.Add<Shape>(static shape => shape.Style = Theme.Pill);
        pill.Opens(OpenBuilding);
        whisperIcon = pill.Picture(null, 18);
        whisperIcon.Object.Pinned(new(0, 0.5f), new(18), new(7, 0));
        whisperNumber = pill.Text("", Theme.OnGlass with { Size = 14, Wraps = false });
        whisperNumber.Object.Pinned(new(1, 0.5f), new(24, 22), new(-3, 0));
        whisper = pill.Appearing();
    }

    /// <summary>Sets the height in metres at which the badges float, for example after an upgrade.</summary>
    public void Lift(float height)
    {
        foreach (var sign in (SceneObject?[])[callSign, whisperSign])
            if (sign is not null)
                CitySigns.Lift(sign, height);
    }

    /// <summary>Whether a tap on the badge may open the building. A tutorial can allow only another building.</summary>
    bool IsAdmitted => CitySelectSystem.AcceptsTaps && World.Scenes.Find<CitySelectSystem>()?.Admits(uiBuildingView!.buildingView) != false;

    public void Enter()
    {
        if (uiBuildingView?.buildingView is not { IsDestroyed: false } building || !IsAdmitted)
            return;
        building.EnterAtOnce();
    }
}
