namespace ThreadingFrame;

/// <summary>A piece of work for another thread. Who reads <see cref="State.Finished"/> sees everything that the work wrote.</summary>
public sealed class Task(Action proc)
{
    public enum State { NotStart = -1, Started, Finished }

    volatile State m_State = State.NotStart;

    public State Status => m_State;

    public void Do()
    {
        m_State = State.Started;
        proc();
        m_State = State.Finished;
    }
}

/// <summary>A thread that runs tasks in the order in which they were pushed.</summary>
/// <remarks>Two lists: one takes tasks while the other runs, so that nobody waits for the work of others.</remarks>
public sealed class ThreadedWorker
{
    readonly Lock m_Handle = new();
    readonly List<Task>[] m_Tasks = [[], []];
    readonly AutoResetEvent m_AutoEvent = new(false);
    readonly Thread m_Thread;
    int m_WriteIndex;
    volatile bool m_Quit;

    public ThreadedWorker()
    {
        m_Thread = new Thread(Work) { IsBackground = true, Name = nameof(ThreadedWorker) };
        m_Thread.Start();
    }

    public void PushTask(Task action)
    {
        lock (m_Handle) m_Tasks[m_WriteIndex].Add(action);
        m_AutoEvent.Set();
    }

    /// <summary>Waits until the work under way is done and the thread has ended.</summary>
    public void AbortThread()
    {
        m_Quit = true;
        m_AutoEvent.Set();
        m_Thread.Join();
    }

    void Work()
    {
        while (true)
        {
            m_AutoEvent.WaitOne();
            if (m_Quit) return;
            while (TakeTasks() is { Count: > 0 } tasks)
                foreach (var task in tasks) Run(task);
        }
    }

    List<Task> TakeTasks()
    {
        lock (m_Handle)
        {
            var tasks = m_Tasks[m_WriteIndex];
            m_WriteIndex = 1 - m_WriteIndex;
            m_Tasks[m_WriteIndex].Clear();
            return tasks;
        }
    }

    static void Run(Task task)
    {
        try
        {
            task.Do();
        }
        catch (Exception failure)
        {
            VXDebug.LogError("ThreadedWorker: " + failure);
        }
    }
}
