namespace Vantor.RuntimeData;

/// <summary>Holds how many requests were sent to each endpoint.</summary>
public class RuntimeWebRequestScriptable : RuntimeScriptable<WebRequestData>;

public class WebRequestData
{
    public int requestsCount;

    /// <summary>How many requests to each endpoint have succeeded and failed, in the order in which the endpoints were first used.</summary>
    public List<RequestData> requestsLog = [];

    public void AddSuccessRequest(EndpointType endpoint) => CountRequest(endpoint).successRequestCount++;

    public void AddFailRequest(EndpointType endpoint) => CountRequest(endpoint).failRequestCount++;

    /// <summary>Counts a request, and returns the numbers for its endpoint.</summary>
    RequestData CountRequest(EndpointType endpoint)
    {
        var requestData = requestsLog.Find(request => request.endpointType == endpoint);
        if (requestData is null)
        {
            requestData = new RequestData { endpointType = endpoint };
            requestsLog.Add(requestData);
        }

        requestData.requestCount++;
        requestsCount++;
        return requestData;
    }
}

public class RequestData
{
    public EndpointType endpointType;
    public int requestCount;
    public int successRequestCount;
    public int failRequestCount;
}
