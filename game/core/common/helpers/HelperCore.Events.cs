using static Vantor.UI.UILoadingScreen;

namespace Vantor;

/// <summary>Sends common events with their usual settings.</summary>
public static partial class HelperCore
{
    static void Send(GameEvent command) => EventManager.InstanceOrNull?.DispatchEvent(command);

    public static void StartLoading(LoadingScreenType loadingType, bool playFeedbacks = true) =>
        Send(new TriggerLoadingUI(true, loadingType, playFeedbacks: playFeedbacks));

    public static void FinishLoading(LoadingScreenType loadingType, bool forced = false) =>
        Send(new TriggerLoadingUI(false, loadingType, forced: forced));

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
