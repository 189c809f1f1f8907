namespace Vantor.UI;

/// <summary>
/// Effects that add suspense to the end of the bidding: the camera moves closer, the music gives way to a heartbeat, and everything stops for a moment when the
/// hammer falls.
/// </summary>
public sealed class AuctionSuspenseEffects : Component
{
    const float GoingOnceCameraShift = 0.1f, GoingTwiceCameraShift = 0.2f, MoveSeconds = 0.9f, FreezeSeconds = 0.1f, HeartbeatSeconds = 0.72f;

    /// <summary>The pitch of the music during the heartbeat, as a multiple of its usual pitch.</summary>
    const float LowPitch = 0.72f;

    /// <summary>How far the hammer is raised at each call and just before it strikes, in degrees. <see cref="angleFactor"/> reduces these angles.</summary>
    const float GoingOnceAngle = 26, GoingTwiceAngle = 58, RaisedAngle = 62;

    /// <summary>The durations of the blow: the hammer rises, strikes, and stays on the table for a moment.</summary>
    const float RaiseSeconds = 0.22f, StrikeSeconds = 0.09f, RestSeconds = 0.25f;

    /// <summary>The factor and the strike angle for a hammer beside a portrait. With a larger factor, it would swing behind the panel next to it.</summary>
    const float HammerAngleFactor = 0.6f, HammerStrikeAngle = -90;

    /// <summary>The factor and the strike angle for an auctioneer who strikes with the whole upper body, which leans much less than a hammer swings.</summary>
    const float BodyAngleFactor = 0.12f, BodyStrikeAngle = -80;

    readonly Listeners listeners = new();

    /// <summary>The hammer, or the whole figure of an auctioneer whose picture contains the hammer.</summary>
    SceneObject hammer = null!;

    /// <summary>All angles of the hammer are multiplied by this factor.</summary>
    float angleFactor;

    /// <summary>The angle at which the hammer hits the table. It is negative, because the hammer swings past its angle at rest to the other side.</summary>
    float strikeAngle;

    /// <summary>Changes the posture of an auctioneer whose picture contains the hammer; null if the hammer is an object of its own.</summary>
    Action<ExpressionType>? showPosture;

    /// <summary>Shows such an auctioneer just after the blow: still smiling, with the hammer in front of the chest.</summary>
    Action? showStrike;

    /// <summary>True while the auction is paused. The heartbeat is silent then.</summary>
    bool isPaused;
    bool isCameraClose;

    /// <summary>How far the camera has moved forward without these effects, in metres. Negative if it has moved back to show the items beside panels.</summary>
    float usualCameraShift;

    /// <summary>Adds the effects that create suspense before a storage unit is sold, and puts a hammer into the auctioneer's hand.</summary>
    public static AuctionSuspenseEffects BuildWithHammer(SceneObject auctioneer)
    {
        var hammer = AddHammer(auctioneer);
        return auctioneer.Parent!.Add<AuctionSuspenseEffects>(effects =>
        {
            effects.hammer = hammer;
            effects.angleFactor = HammerAngleFactor;
            effects.strikeAngle = HammerStrikeAngle;
        });
    }

    static SceneObject AddHammer(SceneObject auctioneer)
    {
        const float hammerSize = 88;

        // the hammer swings about the hand, which is in the lower left corner of the picture
        var handPosition = new Vector2(0.1f);
        var hammer = auctioneer.AddChild("hammer").PinAt(Anchor.BottomLeft, size: new(hammerSize), offset: new(-10, -4));
        hammer.Rect!.Pivot = handPosition;
        hammer.Add<CachedUiLayer>();

        // in the picture, the hammer points to the upper right. At rest, it is turned from there by this angle, also about the hand
        const float restDegrees = 30;
        var picture = hammer.AddPicture(Icons.GetModelPicture("auction_hammer_in_hand"), hammerSize);
        picture.FillParent();
        picture.Rect.Pivot = handPosition;
        picture.Object.LocalEulerAngles = new(0, 0, restDegrees);
        return hammer;
    }

    /// <summary>Adds the effects for an auctioneer whose picture already contains a hammer. The whole figure leans back, and then strikes.</summary>
    /// <param name="figure">The picture of the auctioneer.</param>
    /// <param name="showPosture">Shows the auctioneer with an expression. The hammer is raised if it is HAPPY, and lowered if it is NEUTRAL.</param>
    /// <param name="showStrike">Shows the picture of <see cref="GetStrikePicture"/>.</param>
    public static AuctionSuspenseEffects BuildForFigure(SceneObject auctioneer, SceneObject figure, Action<ExpressionType> showPosture, Action showStrike) =>
        auctioneer.Parent!.Add<AuctionSuspenseEffects>(effects =>
        {
            effects.hammer = figure;
            effects.angleFactor = BodyAngleFactor;
            effects.strikeAngle = BodyStrikeAngle;
            effects.showPosture = showPosture;
            effects.showStrike = showStrike;
        });

    /// <summary>Returns the picture of an auctioneer who smiles and has just struck with the hammer.</summary>
    public static Picture? GetStrikePicture(string auctioneerModel) => Icons.GetModelPicture($"{auctioneerModel}-act_hands_smiling-half");

    protected override void OnCreated() => listeners
        .Add<OnAuctionGoingOnce>(_ => RaiseSuspense(GoingOnceCameraShift, GoingOnceAngle, ExpressionType.NEUTRAL, musicVolume: 0.5f))
        .Add<OnAuctionGoingTwice>(_ => RaiseSuspense(GoingTwiceCameraShift, GoingTwiceAngle, ExpressionType.HAPPY, musicVolume: 0.15f))
        .Add<OnAuctionBid>(e =>
        {
            ResetEffects();
            showPosture?.Invoke(ExpressionType.NEUTRAL);
            PlayBidSound(e);
        })
        // the auctioneer announces the price again when the countdown to the sale starts anew. This ends the effects of the previous countdown
        .Add<OnAuctionNextBidAnnounced>(_ =>
        {
            if (isCameraClose)
                ResetEffects();
            showPosture?.Invoke(ExpressionType.THOUGHTFUL);
        })
        .Add<OnAuctionClosed>(_ => StrikeHammer())
        .Add<TriggerAuctionPause>(e => isPaused = e.pauseSettings.pauseEverything);

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        World.Time.TimeScale = 1;
        EventManager.InstanceOrNull?.DispatchEvent(new TriggerSetAudioParameters(AudioType.BGM));
    }

    void RaiseSuspense(float cameraShift, float hammerAngle, ExpressionType posture, float musicVolume)
    {
        if (!isCameraClose)
            usualCameraShift = World.Cameras.ActiveCamera?.ViewShift.Z ?? 0;
        isCameraClose = true;
        showPosture?.Invoke(posture);
        MoveCamera(usualCameraShift + cameraShift);
        RotateHammer(hammerAngle, seconds: 0.35f, Ease.BackOut);
        Send(new TriggerSetAudioParameters(AudioType.BGM, LowPitch, musicVolume));
        StartRoutine(nameof(PlayHeartbeats), PlayHeartbeats());
    }

    IEnumerator PlayHeartbeats()
    {
        while (true)
        {
            if (!isPaused)
                HelperCore.TriggerAudio(AudioList.AUCTION_HEARTBEAT);
            yield return new WaitSeconds(HeartbeatSeconds);
        }
    }

    void ResetEffects()
    {
        if (isCameraClose)
            MoveCamera(usualCameraShift);
        isCameraClose = false;
        StopRoutine(nameof(PlayHeartbeats));
        RotateHammer(degrees: 0, seconds: 0.2f, Ease.QuadOut);
        Send(new TriggerSetAudioParameters(AudioType.BGM));
    }

    /// <summary>Plays the sound of a bid, a little higher each time.</summary>
    static void PlayBidSound(OnAuctionBid e)
    {
        var bidCount = e.bidder.auctionUnitModel!.totalBids;
        Send(new TriggerAudio(new PlayAudioData
        {
            audioClip = e.bidder is BidderPlayer ? AudioList.AUCTION_PLAYER_BID : AudioList.AUCTION_OPPONENT_BID,
            useCustomPitch = true,
            pitch = MathF.Min(2, 1 + 0.035f * bidCount),
        }));
    }

    void StrikeHammer()
    {
        ResetEffects();
        showPosture?.Invoke(ExpressionType.HAPPY);
        RotateHammer(RaisedAngle, RaiseSeconds, Ease.QuadOut).OnEnd = () =>
        {
            showStrike?.Invoke();
            RotateHammer(strikeAngle, StrikeSeconds, Ease.QuadIn).OnEnd = () => StartRoutine(HitTable());
        };
    }

    /// <summary>Stops game time for a moment while the hammer hits the table, then lets the hammer return.</summary>
    IEnumerator HitTable()
    {
        HelperCore.TriggerAudio(AudioList.AUCTIONEER_SOLD);
        World.Time.TimeScale = 0;
        try
        {
            // Wait.Seconds also counts while game time stands still
            yield return new WaitForTasks(Wait.Seconds(FreezeSeconds));
        }
        finally
        {
            World.Time.TimeScale = 1;
        }

        yield return new WaitSeconds(RestSeconds);
        RotateHammer(degrees: 0, seconds: 0.5f, Ease.BackOut);
    }

    Tween RotateHammer(float degrees, float seconds, Ease ease)
    {
        World.Tweens.Kill(hammer);
        return hammer.TweenRotation(Maths.AnglesToRotation(new(0, 0, degrees * angleFactor)), seconds, ease);
    }

    /// <param name="shift">How far the camera moves forward from its position without any shift, in metres.</param>
    void MoveCamera(float shift)
    {
        if (World.Cameras.ActiveCamera is not { } camera)
            return;

        World.Tweens.Kill(camera);
        camera.TweenValue(() => camera.ViewShift.Z, shift, value => camera.ViewShift = camera.ViewShift with { Z = value }, MoveSeconds);
    }
}
