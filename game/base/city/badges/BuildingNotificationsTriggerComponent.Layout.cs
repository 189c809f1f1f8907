namespace Vantor;

public partial class BuildingNotificationsTriggerComponent
{
    const float CallSize = 58, WhisperSize = 32;

    /// <summary>A call never gets smaller than a finger needs it, and a whisper is gone where nobody could read it.</summary>
    const float LeastCall = 44 / CallSize;

    static readonly BoxStyle white = new() { Fill = Colour.White, Radius = CallSize / 2, Border = 4, BorderColour = Theme.Green, Edge = 4, EdgeColour = Theme.GreenEdge, Shadow = 8 };

    /// <summary>What a sign says.</summary>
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

    /// <summary>Where other things of the building leave room: the sign moves there at once.</summary>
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

    /// <summary>The white disc; none before the building first called.</summary>
    public Button? Disc => call?.Object.Get<Button>();

    SceneObject Hang(float least, float farthest) => CitySigns.Hang(uiBuildingView!.Object, uiBuildingView.Height, farthest, least: least);

    /// <summary>Says what waits, aloud or not.</summary>
    /// <param name="delay">Seconds, when several speak one after another.</param>
    /// <param name="pitch">Each a little higher than the one before; 0 for silence.</param>
    public void Speak(bool isCalling, float delay = 0, float pitch = 0)
    {
        var test = isShown && uiBuildingView is not null ? winner : null;
        var words = test is null ? silence : new Words(isCalling, isCalling ? test.thing : test.icon, test.amount, test.notificationIndicatorType);
        if (words == said)
            return;
        var wasCalling = said.IsCalling;
        said = words;
        if (words.IsCalling)
            ShowCall(words);
        else if (!words.IsSilent)
            ShowWhisper(words, test!.countsHours);
        whisper?.DoTween(!words.IsCalling && !words.IsSilent);
        uiBuildingView?.MakeRoom(!words.IsSilent);
        if (words.IsCalling)
        {
            if (!wasCalling)
                StartRoutine(Appear(delay, pitch));
            LeadThere();
        }
        else if (wasCalling)
        {
            call!.DoTween(false);
            Send(new TriggerRemoveNotificationIndicator(uiBuildingView!.Object));
        }
    }

    /// <summary>The arrow at the edge knows where the sign hangs.</summary>
    void LeadThere() => Send(new TriggerNotificationIndicator(uiBuildingView!.Object, said.Kind, GoThere) { picture = said.Picture, sign = callPlace, signPlace = Aside, height = uiBuildingView.Height });

    /// <summary>The arrow to the building leads there and in, as its sign would, unless the player changes his mind on the way.</summary>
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
            // nobody hops while the guide speaks
            call!.SetState(true);
            yield break;
        }
        call!.DoTween(true);
        // a tap counts at once
        call.TargetCanvas.Interactable = true;
        if (pitch > 0)
            HelperCore.TriggerAudio("badge_call", pitch);
    }

    void ShowCall(Words words)
    {
        if (call is null)
            BuildCall();
        callPicture.Picture = Icons.Portrait(words.Picture);
        callNumber.Content = HelperConvertAndFormat.FormatNumberMax9(words.Amount);
        callNumber.Object.Parent!.SetActive(words.Amount > 1);
        CitySigns.Renew(callSign!);
    }

    void ShowWhisper(Words words, bool isTime)
    {
        if (whisper is null)
            BuildWhisper();
        whisperIcon.Picture = Icons.Get(words.Picture);
        whisperNumber.Content = isTime ? $"{words.Amount} h" : words.Amount > 1 ? HelperConvertAndFormat.FormatNumberMax9(words.Amount) : "";
        whisper!.Object.Rect!.SizeDelta = new(isTime ? 62 : words.Amount > 1 ? 50 : WhisperSize, WhisperSize);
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

    /// <summary>Hangs higher when the building has grown.</summary>
    public void Lift(float height)
    {
        foreach (var sign in (SceneObject?[])[callSign, whisperSign])
            if (sign is not null)
                CitySigns.Lift(sign, height);
    }

    /// <summary>The guide may want another building.</summary>
    bool IsAdmitted => CitySelectSystem.AcceptsTaps && World.Scenes.Find<CitySelectSystem>()?.Admits(uiBuildingView!.buildingView) != false;

    public void Enter()
    {
        if (uiBuildingView?.buildingView is not { IsDestroyed: false } building || !IsAdmitted)
            return;
        building.EnterAtOnce();
    }
}
