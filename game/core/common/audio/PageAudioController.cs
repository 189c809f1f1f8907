namespace Vantor.Audio;

/// <summary>Plays the sounds that belong to pages when the player comes to them.</summary>
public class PageAudioController : Component
{
    readonly Listeners listeners = new();

    public bool onAwakeAudio;
    public string pageName = "";
    public List<PageAudioData> pageAudioDataList = [];

    /// <summary>What played for the last page with sounds and is not repeated for the next.</summary>
    public List<PageAudioData> lastPlayPageAudiosData = [];

    protected override void OnEnabled()
    {
        listeners.Add<TriggerChangePage>(OnChangePage);
        if (onAwakeAudio)
            PlayByPage(pageName);
    }

    /// <summary>Another scene has sounds of its own. Music gives way to the next by itself, while layers of air would go on below.</summary>
    protected override void OnDisabled()
    {
        listeners.RemoveAll();
        foreach (var last in lastPlayPageAudiosData)
            if (last.audioData.audioType == AudioType.AMBIENCE)
                StopAudioEvent(last);
        // all of it sounds again when the player is back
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
