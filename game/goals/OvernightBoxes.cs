using Vantor.UI;

namespace Vantor;

/// <summary>Boxes that an old day has left open when the player is at home, one after another and before anything else does.</summary>
public sealed class OvernightBoxes : Component
{
    /// <summary>The city is seen for a moment first.</summary>
    const float Moment = 0.8f;

    static List<MysteryBoxData> Boxes => Containers.Get<RuntimePlayerDataScriptable>().Data.mysteryboxData;

    static PagesData Pages => Containers.Get<RuntimePagesScriptable>().Data;

    static bool IsAtHome => Containers.Get<RuntimeCityReferencesScriptable>().Data.isCityLoaded && CitySelectSystem.AcceptsTaps
        && Pages is { currentPage: CityPages.Main, HasPopupOpen: false };

    protected override void OnEnabled() => StartRoutine(Open());

    static IEnumerator Open()
    {
        while (true)
        {
            yield return new WaitUntil(static () => Boxes.Count > 0 && IsAtHome);
            yield return new WaitSeconds(Moment);
            if (!IsAtHome || Boxes is not [var next, ..])
                continue;
            var closed = next.OpenBox();
            yield return new WaitUntil(() => closed.IsCompleted);
            Boxes.Remove(next);
            // what was in them has been held back
            if (Boxes.Count == 0)
                Send(new TriggerCheckAndUpdate());
        }
    }

    sealed class Pause : IQueuePause
    {
        public bool IsOn => Boxes.Count > 0 && Pages.currentPage == CityPages.Main;
    }
}
