using Vantor.UI;

namespace Vantor;

/// <summary>Boxes that the player has earned before he left open when he comes home, before anything else does.</summary>
public sealed class OvernightBoxes : Component
{
    /// <summary>The city is seen for a moment first.</summary>
    const float Moment = 0.8f;

    static List<MysteryBoxData> Boxes => Containers.Get<RuntimePlayerDataScriptable>().Data.mysteryboxData;

    static bool IsAtHome => Containers.Get<RuntimeCityReferencesScriptable>().Data.isCityLoaded && CitySelectSystem.AcceptsTaps
        && Containers.Get<RuntimePagesScriptable>().Data is { currentPage: CityPages.Main, HasPopupOpen: false };

    protected override void OnStarted() => StartRoutine(Open());

    static IEnumerator Open()
    {
        while (Boxes.Count > 0)
        {
            yield return new WaitUntil(static () => IsAtHome);
            yield return new WaitSeconds(Moment);
            if (!IsAtHome || Boxes is not [var next, ..])
                continue;
            var closed = next.OpenBox();
            yield return new WaitUntil(() => closed.IsCompleted);
            Boxes.Remove(next);
        }
    }

    sealed class Pause : IQueuePause
    {
        public bool IsOn => Boxes.Count > 0;
    }
}
