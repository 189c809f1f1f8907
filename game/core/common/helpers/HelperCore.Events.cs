using static Vantor.UI.UILoadingScreen;

namespace Vantor;

/// <summary>Sends common events with their usual settings.</summary>
public static partial class HelperCore
{
    static void Send(GameEvent command) => EventManager.InstanceOrNull?.DispatchEvent(command);

    /// <summary>Shows a loading overlay until <see cref="FinishLoading"/> is called for it.</summary>
    /// <param name="playFeedbacks">True to play the overlay's sounds and animations.</param>
    public static void StartLoading(LoadingScreenType loadingType, bool playFeedbacks = true) =>
        Send(new TriggerLoadingUI(doShow: true, loadingType, playFeedbacks: playFeedbacks));

    /// <summary>Withdraws a request for a loading overlay. The overlay disappears when it has no other requests.</summary>
    /// <param name="forced">Withdraws all requests for the overlay instead of one.</param>
    public static void FinishLoading(LoadingScreenType loadingType, bool forced = false) =>
        Send(new TriggerLoadingUI(doShow: false, loadingType, forced: forced));

    /// <summary>Plays a sound effect.</summary>
    /// <param name="pitch">Relative pitch. 1 is normal, higher values make the sound higher.</param>
    public static void TriggerAudio(SoundName audio, float pitch = 1) =>
        Send(new TriggerAudio(new PlayAudioData { audioClip = audio, audioType = AudioType.SFX, useCustomPitch = pitch != 1, pitch = pitch }));

    /// <summary>Locks or unlocks touches on the 3D world. Locks are counted: each one needs its own unlock.</summary>
    public static void SetLockAllInputs(bool lockAllInputs) => GameData.InputState.SetLockInputs(lockAllInputs);

    public static void ResetGame() => Send(new TriggerLoadScene("ResetScene", LoadSceneMode.Additive, isFirstLoad: false));

    /// <summary>Returns the path of an object, beginning with the scene's name.</summary>
    public static string GetHierarchyNames(SceneObject target) => $"{target.Scene?.Name}/{target.Path}";

    public static void ChangeLayerObject(SceneObject target, LayerType layer) => target.Layer = (int)layer;

    /// <summary>Returns a deep copy, made by writing the object to JSON and reading it back.</summary>
    public static T CopyObject<T>(T objectToCopy) => GameJson.Deserialize<T>(GameJson.Serialize(objectToCopy))!;
}
