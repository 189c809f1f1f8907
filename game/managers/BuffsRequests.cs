namespace Vantor;

public static class BuffsRequests
{
    const int Repeats = 2;

    /// <summary>Takes a manager's free first hour.</summary>
    public static Task<WebResult<GameResponseBase>> PostBuffsFirstBuff(string id) =>
        new PostAPIWebRequest(EndpointType.PostBuffsFirstBuff) { Body = new FirstBuffRequest { buffId = id }, canFail = true, canFailAutoRetriesCount = Repeats }.Request<GameResponseBase>();
}
