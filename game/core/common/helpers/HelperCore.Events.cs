using static Vantor.UI.UILoadingScreen;

namespace Vantor;

/// <summary>The commands that many features send with the same settings.</summary>
public static partial class HelperCore
{
    static void Send(GameEvent command) => EventManager.InstanceOrNone?.DispatchEvent(command);

    public static void StartLoading(LoadingScreenType loadingType, bool playFeedbacks = true) =>
        Send(new TriggerLoadingUI(true, loadingType, playFeedbacks: playFeedbacks));

    public static void FinishLoading(LoadingScreenType loadingType, bool forced = false) =>
        Send(new TriggerLoadingUI(false, loadingType, forced: forced));

    /// <param name="pitch">Higher for each step of a row.</param>
    public static void TriggerAudio(SoundName audio, float pitch = 1) =>
        Send(new TriggerAudio(new PlayAudioData { audioClip = audio, audioType = AudioType.SFX, useCustomPitch = pitch != 1, pitch = pitch }));

    /// <summary>Keeps touches from the world, until as many calls have taken that back.</summary>
    public static void SetLockAllInputs(bool lockAllInputs) => Containers.Get<RuntimeInputStateScriptable>().Data.SetLockInputs(lockAllInputs);

    public static void ResetGame() => Send(new TriggerLoadScene("ResetScene", LoadSceneMode.Additive, isFirstLoad: false));

    /// <summary>The names from the scene down to an object, joined by "/".</summary>
    public static string GetHierarchyNames(SceneObject one) => $"{one.Scene?.Name}/{one.Path}";

    public static void ChangeLayerObject(SceneObject one, LayerType layer) => one.Layer = (int)layer;

    /// <summary>A deep copy: all that a record writes as JSON.</summary>
    public static T CopyObject<T>(T objectToCopy) => GameJson.Read<T>(GameJson.Write(objectToCopy))!;
}
