namespace Vantor.Audio;

/// <summary>Plays the sounds that belong to a page when the player opens it.</summary>
public class PageAudioController : Component
{
    readonly Listeners listeners = new();

    public bool onAwakeAudio;
    public string pageName = "";
    public List<PageAudioData> pageAudioDataList = [];

    /// <summary>The sounds of the previous page. If the next page has the same sounds, they don't start again.</summary>
    public List<PageAudioData> lastPlayPageAudiosData = [];

    protected override void OnEnabled()
    {
        listeners.Add<TriggerChangePage>(OnChangePage);
        if (onAwakeAudio)
            PlayByPage(pageName);
    }

    /// <summary>Stops the ambience of this scene, which would otherwise go on in the next one. Music goes on until the next scene replaces it.</summary>
    protected override void OnDisabled()
    {
        listeners.RemoveAll();
        foreach (var last in lastPlayPageAudiosData)
            if (last.audioData.audioType == AudioType.AMBIENCE)
                StopAudioEvent(last);

        // forgets the last page's sounds, so that they start again when the player returns to it
        lastPlayPageAudiosData = [];
    }

    void OnChangePage(TriggerChangePage e) => PlayByPage(e.pageState);

    public void PlayByPage(string page)
    {
        var matches = pageAudioDataList.FindAll(one => one.pages.Contains(page));
        if (matches.Count == 0)
            return;

        foreach (var match in matches)
            if (!lastPlayPageAudiosData.Contains(match))
                PlayAudioEvent(match);
        lastPlayPageAudiosData = matches.FindAll(static match => !match.canPlayAgain);
    }

    public void PlayAudioEvent(PageAudioData pageAudioData) => Send(new TriggerAudio(pageAudioData.audioData));

    public void StopAudioEvent(PageAudioData pageAudioData) => Send(new TriggerAudio(pageAudioData.audioData, mustStop: true));
}
