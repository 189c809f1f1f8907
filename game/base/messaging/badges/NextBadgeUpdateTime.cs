namespace Vantor;

/// <summary>The next time at which a badge must be updated, for example because an item in a workshop is finished then.</summary>
public struct NextBadgeUpdateTime
{
    DateTime? time;

    public readonly bool IsDue => time is { } updateTime && HelperCore.IsFrameToUpdate() && updateTime < GameTimeController.GetServerCurrentTime();

    /// <summary>Adds a time at which something changes. The earliest future time counts; past times are ignored.</summary>
    public void AddCandidateTime(DateTime? candidate)
    {
        if (candidate > GameTimeController.GetServerCurrentTime() && !(time < candidate))
            time = candidate;
    }

    public void MarkAsDue() => time = DateTime.MinValue;

    public void Clear() => time = null;
}
