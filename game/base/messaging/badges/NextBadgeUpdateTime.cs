namespace Vantor;

/// <summary>The next time at which a badge must be updated, for example because an item in a workshop is finished then.</summary>
public struct NextBadgeUpdateTime
{
    DateTime? time;

    public readonly bool IsDue => time is { } updateTime && HelperCore.IsFrameToUpdate() && updateTime < GameTimeController.GetServerCurrentTime();

    /// <summary>Adds a time at which the badge may change. Keeps only the earliest future time.</summary>
    public void AddCandidateTime(DateTime? candidate)
    {
        if (candidate > GameTimeController.GetServerCurrentTime() && !(time < candidate))
            time = candidate;
    }

    public void MarkAsDue() => time = DateTime.MinValue;

    public void Clear() => time = null;
}
